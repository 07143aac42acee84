import type { ToolPermissionIdentity, ToolCallDisplay } from "../../message-model/index.ts"

/** A tool call that waits until the user has allowed or denied it. */
export interface PendingToolConfirmationItem {
  /** Of the callback that asks, or of the call where there is none. */
  readonly id: string
  readonly toolCall: ToolCallDisplay
  /** The offer to allow the same function from now on. */
  readonly remember?: RememberOffer | undefined
  /** What a remembered answer covers. */
  readonly permissionIdentity?: ToolPermissionIdentity | undefined
  /** Calls of the message that wait behind this one. */
  readonly queuedToolCallCount: number
  readonly supportsFollowUpMessage: boolean
}

export interface RememberOffer {
  readonly allowedScopes: readonly string[]
  readonly defaultScope?: string | undefined
}

/** What the user has chosen for one call. */
export interface ToolConfirmationRequest {
  readonly confirmation: "allow" | "deny"
  /** Why not. */
  readonly reason?: string | undefined
  /** "user": the same function is allowed from now on. */
  readonly rememberScope?: string | undefined
}

export interface ToolConfirmationAnswer extends ToolConfirmationRequest {
  /** Of the item. */
  readonly id: string
  readonly toolCallId: string
}

/** All calls of an answer that wait together. They are answered in one go. */
export interface PendingToolConfirmationInteraction {
  /** Another one as soon as something else waits. */
  readonly id: string
  readonly items: readonly PendingToolConfirmationItem[]
  /** False when the answers got lost. */
  readonly submitAnswers: (answers: readonly ToolConfirmationAnswer[]) => Promise<boolean>
}
