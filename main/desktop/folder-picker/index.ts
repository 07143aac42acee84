export { chooseProjectFolder } from "./chooseProjectFolder.ts"
export { pickDirectory, type DirectoryPickerOptions } from "./pickDirectory.ts"
export { projectFolderRpcs } from "./rpc.ts"
