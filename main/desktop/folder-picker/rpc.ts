/*
 * Answers the window's request by running the folder choice anew each time.
 */
import { ProjectFolderRpcs } from "#shared/desktop/project-folders/rpc.ts"
import { chooseProjectFolder } from "./chooseProjectFolder.ts"

export const projectFolderRpcs = ProjectFolderRpcs.toLayer({
  "projectFolders.choose": () => chooseProjectFolder
})
