import type { ProjectFolderRpcs } from "#shared/desktop/project-folders/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { valueOf } from "./valueOf.ts"

export function projectFoldersApi(ipc: RpcRuntime<typeof ProjectFolderRpcs>) {
  return {
    /** Asks for a folder of this machine. Null when the user picks none. */
    chooseProjectFolder: () => valueOf(ipc.command("projectFolders.choose"))
  }
}
