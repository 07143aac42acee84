/*
 * Returns a function that stores a review comment in the draft of the next work chat and reports
 * the result in a toast. The comment is stored before any chat is opened; opening it is left to
 * the toast's button. Without a session nothing is stored and no toast appears.
 */
import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSession } from "../../../service/account/index.ts"
import {
  addToDraft,
  appendStoredWorkLandingReviewComment,
  composerDrafts,
  readDraft,
  type ComposerDrafts,
  type ReviewComment
} from "../../../talk/composer/index.ts"
import { getNewChatDraftName } from "../../../talk/conversation/index.ts"
import { useOpenNextWorkChat } from "./useOpenNextWorkChat.ts"

/**
 * Shared by the success toast and the call that dismisses it, so that opening the chat closes the
 * toast that offered it.
 */
const TOAST_ID = "comment-for-next-chat"

/** Gives what puts a comment into the composer of the next work chat. Only its user sends it. */
export function useCommentForNextChat(): (comment: ReviewComment) => Promise<void> {
  const t = useTranslations("Knowledge.reader")
  const session = useSession()?.session
  const openNextChat = useOpenNextWorkChat()
  return async (comment) => {
    if (!session) return
    if (await addComment(composerDrafts(session), comment)) {
      const open = (): void => {
        toast.dismiss(TOAST_ID)
        openNextChat()
      }
      toast.success(
        { title: t("comment_kept"), actions: [{ children: t("open_chat"), onClick: open }] },
        { id: TOAST_ID }
      )
    } else toast.error(t("too_many_comments"))
  }
}

/** False when there are as many as one message can have. */
async function addComment(drafts: ComposerDrafts, comment: ReviewComment): Promise<boolean> {
  const name = getNewChatDraftName({ productType: PRODUCT_TYPES.WORK })
  // The stored draft has to be loaded before it is read, or comments already in it could be missed
  // by the check below.
  await drafts.whenLoaded()
  const stored = drafts.read(name)
  const { reviewComments = [] } = stored ? readDraft(stored) : {}
  // Used here as a check against the comments already stored. The writing is done by addToDraft,
  // which gets the new comment alone.
  if (!appendStoredWorkLandingReviewComment({ reviewComments }, comment, "add")) return false
  await addToDraft(drafts, name, { reviewComments: [comment] })
  return true
}
