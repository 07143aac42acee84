import type { LocalFileRpcs } from "#shared/desktop/local-files/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { valueOf } from "./valueOf.ts"

/** Where the page finds files of this machine. */
export function localFileUrlsApi(ipc: RpcRuntime<typeof LocalFileRpcs>) {
  return {
    /** Of pictures only. It leads to the file until the app ends. */
    signLocalPath: (absolutePath: string) =>
      valueOf(ipc.command("codeLocal.signLocalPath", { absolutePath })),
    /** A `file:` address with a slash at its end. */
    homeFolderUrl: () => valueOf(ipc.command("codeLocal.homeFolderUrl"))
  }
}
