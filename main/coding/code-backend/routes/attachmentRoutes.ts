/*
 * Sends both steps of an upload, the request and its confirmation, either to this machine's
 * attachments or to the cloud. Both decide by the same target, so ids are confirmed where they
 * were handed out.
 */
import type { UploadTarget } from "#shared/service/code/attachments.ts"
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import type { CodeImplementation } from "../contract/implementCodeContract.ts"
import type { SessionSources } from "./sessionSources.ts"

/** Files go where their message will be read. */
export function createAttachmentRoutes(
  sources: SessionSources
): CodeImplementation<CodeContract["attachments"]> {
  // A new session has no id to look up yet, so the chosen host kind decides.
  const isHere = async (ctx: CodeRequestContext, target: UploadTarget): Promise<boolean> =>
    target.type === "new_session"
      ? target.hostKind === "local"
      : (await sources.target(ctx, target.sessionId)).type === "local"

  return {
    requestUploads: async ({ callCloud, ctx, input }) =>
      (await isHere(ctx, input.target)) ? ctx.attachments.requestUploads(input) : callCloud(),
    confirmUploads: async ({ callCloud, ctx, input }) =>
      (await isHere(ctx, input.target)) ? ctx.attachments.confirm(input.attachmentIds) : callCloud()
  }
}
