export { ChangeSetUndos } from "./ChangeSetUndos.ts"
export { changeSetUndoRpcs } from "./rpc.ts"
