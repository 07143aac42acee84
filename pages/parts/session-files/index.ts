export { SessionFiles } from "./SessionFiles.tsx"
export { flattenSessionSnapshot, type SessionVolume } from "./sessionFileSystem.ts"
