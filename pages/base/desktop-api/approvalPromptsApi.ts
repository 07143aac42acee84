import type {
  AnsweredPrompt,
  ApprovalPromptAnswer,
  HeldApprovalPrompt
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { ApprovalPromptRpcs } from "#shared/desktop/computer-access/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { onValues } from "../rpc/index.ts"
import { valueOf } from "./valueOf.ts"

export type ApprovalPromptsApi = ReturnType<typeof approvalPromptsApi>

/** What people are asked before the assistant touches files of this machine. */
export function approvalPromptsApi(ipc: RpcRuntime<typeof ApprovalPromptRpcs>) {
  return {
    subscribeApprovalPrompts(
      listener: (prompts: readonly HeldApprovalPrompt[]) => void,
      options?: { readonly canShowReadPrompts?: boolean }
    ): () => void {
      const canShowReadPrompts = options?.canShowReadPrompts === true
      const prompts = ipc.subscription("computerAccess.approvalPrompts", { canShowReadPrompts })
      return onValues(prompts, listener)
    },
    /** False when the prompt has gone, or somebody has answered it before. */
    answerApprovalPrompt: (answer: ApprovalPromptAnswer) =>
      valueOf(ipc.command("computerAccess.answerApprovalPrompt", answer)),
    refileApprovalPrompt: (promptId: string, chatId: string) =>
      valueOf(ipc.command("computerAccess.refileApprovalPrompt", { promptId, chatId })),
    clearApprovalPromptAnswers: (answers: readonly AnsweredPrompt[]) =>
      valueOf(ipc.command("computerAccess.clearApprovalPromptAnswers", { answers })),
    closeApprovalPrompts: (chatId: string, toolCallIds: readonly string[]) =>
      valueOf(ipc.command("computerAccess.closeApprovalPrompts", { chatId, toolCallIds }))
  }
}
