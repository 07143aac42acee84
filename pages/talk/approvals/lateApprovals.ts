/*
 * Wraps two components so that their modules are loaded through dynamic imports; only their prop
 * types are imported statically, and those vanish when compiled.
 */
import { createLateComponent } from "../../base/design-system/index.ts"
import type { PendingApprovalProps } from "./card/PendingApproval.tsx"
import type { ChatApprovalsProps } from "./ChatApprovals.tsx"

// Few chats have folders of this computer.
export const ChatApprovals = createLateComponent<ChatApprovalsProps>(
  async () => (await import("./ChatApprovals.tsx")).ChatApprovals
)
export const PendingApproval = createLateComponent<PendingApprovalProps>(
  async () => (await import("./card/PendingApproval.tsx")).PendingApproval
)
