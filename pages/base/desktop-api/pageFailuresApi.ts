import type { PageFailure } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { ApprovalPromptRpcs } from "#shared/desktop/computer-access/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"

export type PageFailuresApi = ReturnType<typeof pageFailuresApi>

/** Tells what the page tried with people's folders in vain. */
export function pageFailuresApi(ipc: RpcRuntime<typeof ApprovalPromptRpcs>) {
  return {
    /** Nobody waits for it, nor sees it fail. */
    reportComputerAccessFailure(failure: PageFailure): void {
      ipc.command("computerAccess.reportPageFailure", failure).catch(() => {})
    }
  }
}
