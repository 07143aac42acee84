import { useEffect, useState } from "react"
import type { HeldApprovalPrompt } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { LocalFolderApi } from "../../local-folders/index.ts"

/** All questions about files of this machine that wait for the person. Null until they are known. */
export function useApprovalPrompts(
  api: Pick<LocalFolderApi, "subscribeApprovalPrompts"> | null
): readonly HeldApprovalPrompt[] | null {
  const subscribe = api?.subscribeApprovalPrompts
  const [prompts, setPrompts] = useState<readonly HeldApprovalPrompt[] | null>(null)
  useEffect(() => subscribe?.(setPrompts, { canShowReadPrompts: true }), [subscribe])
  return api && prompts
}
