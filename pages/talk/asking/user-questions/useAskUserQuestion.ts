/*
 * Writes what the composer holds into the saved draft, under the index of the question that is
 * shown. Each call reads draft and progress afresh through the functions it was given and keeps
 * nothing between calls. It uses no React hooks, so it can also be called outside a component.
 */
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import { type EditorContent, type AnswerProgress, isBlank } from "../../composer/index.ts"
import {
  getAnswerShown,
  getAskUserQuestionDraftFor,
  makeAskUserQuestionDraft,
  withTypedAnswer,
  type AskUserQuestionDraft
} from "./AskUserQuestionDraft.ts"
import type { PendingQuestion } from "./PendingQuestion.ts"

export interface AskUserQuestionDraftStore {
  readonly readDraft: () => AskUserQuestionDraft | null
  readonly saveDraft: (draft: AskUserQuestionDraft) => void
}

/** Tells how far the user is, and with which questions. */
export type ProgressReader = () => {
  readonly callbackId: string
  readonly progress: AnswerProgress
}

export interface TypedAnswers {
  readonly handleComposerChange: (content: EditorContent) => void
  readonly clearTypedAnswer: (index: number) => void
}

/** Keeps what the composer holds as the answer to the question that is shown. */
export function useAskUserQuestion(
  pending: PendingQuestion | null,
  readProgress: ProgressReader | null,
  { readDraft, saveDraft }: AskUserQuestionDraftStore
): TypedAnswers {
  return {
    handleComposerChange(content: EditorContent): void {
      if (!pending || !readProgress) return
      const { callbackId, progress } = readProgress()
      // The composer may report a change while the progress belongs to other questions; their
      // words must not end up in this draft.
      if (callbackId !== pending.callbackId) return
      const draft = getAskUserQuestionDraftFor(readDraft(), pending)
      const typed = isBlank(content) ? [] : content
      // Showing an answer is no change of it.
      if (isEqual(typed, getAnswerShown(pending, draft, progress))) return
      const answers = withTypedAnswer(draft?.typed, progress.currentIndex, typed)
      saveDraft(makeAskUserQuestionDraft(pending, progress, answers))
    },
    clearTypedAnswer(index: number): void {
      if (!pending) return
      const draft = getAskUserQuestionDraftFor(readDraft(), pending)
      // With nothing typed there is nothing to save. This matters because the saveDraft of
      // useQuestionAnswers also forgets unsent answers.
      if (!draft?.typed?.[index]) return
      const answers = withTypedAnswer(draft.typed, index, null)
      saveDraft(makeAskUserQuestionDraft(pending, draft.progress, answers))
    }
  }
}
