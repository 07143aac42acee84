export { pickDirectory } from "./pickDirectory.ts"
export { projectFolderRpcs } from "./rpc.ts"
