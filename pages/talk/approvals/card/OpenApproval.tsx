/*
 * Puts one held prompt on a card and carries the chosen option to the desktop. The words being
 * typed live in two places: the shared held state, which the card shows, and a draft, which
 * refills that state when it is empty. Nothing is rendered until the draft has loaded. An attempt
 * to answer ends in a tracking event whether it was taken, not taken or failed, and the card
 * becomes answerable again unless it was taken.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react"
import { z } from "zod"
import { toApprovalEnd, type ApprovalEnd } from "#shared/desktop/computer-access/approvalEnds.ts"
import type {
  ApprovalOptionId,
  HeldApprovalPrompt
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useAnswerDraft } from "../../asking/index.ts"
import { readDesktopErrorCode, type LocalFolderApi } from "../../local-folders/index.ts"
import {
  buildApprovalPromptDoneProperties,
  describeTrackedPrompt
} from "../approvalPromptTracking.ts"
import { ApprovalPromptCard, type ApprovalChoice } from "./ApprovalPromptCard.tsx"
import { holdApproval, useHeldApproval } from "./heldApprovals.ts"

const draftSchema = z.object({ words: z.string() })

export interface OpenApprovalProps {
  readonly api: Pick<LocalFolderApi, "answerApprovalPrompt">
  readonly chatId: string | null
  readonly prompt: HeldApprovalPrompt
  /** Among those that the answer waits for, from 1. */
  readonly position: number
  readonly count: number
  /** Nothing of the chat may stay on the disk. */
  readonly isTemporary: boolean
}

/** Puts one question to the person, and their answer to the desktop. */
export function OpenApproval({
  api,
  chatId,
  prompt,
  position,
  count,
  isTemporary
}: OpenApprovalProps) {
  const t = useTranslations("Chat.asking")
  const { promptId } = prompt
  const { words, isLost } = useHeldApproval(promptId)
  const draft = useAnswerDraft(`approval ${promptId}`, draftSchema, isTemporary)
  const [sent, setSent] = useState<ApprovalOptionId | null>(null)
  /** The answer did not reach the desktop. */
  const [hasFailed, setFailed] = useState(false)

  // Held words win over the draft: it is read only while they are empty, so newer typing is not
  // overwritten by an older copy.
  const restoreWords = useEffectEvent(() => {
    const written = words === "" ? draft.readDraft() : null
    if (written) holdApproval(promptId, written)
  })
  // A layout effect runs before the browser paints, so the card need not show an empty field
  // before the restored words.
  useLayoutEffect(() => {
    if (draft.isLoaded) restoreWords()
  }, [draft.isLoaded])

  // Read from the same monotonic clock as endedAt below, so that the two can be subtracted even if
  // the system time changes.
  const shownAt = useRef(0)
  const handleShown = useEffectEvent(() => {
    shownAt.current = performance.now()
    track(TrackingEventName.COMPUTER_ACCESS_APPROVAL_PROMPT_RENDERED, {
      chat_id: chatId,
      ...describeTrackedPrompt(prompt)
    })
  })
  useEffect(() => handleShown(), [])
  const trackDone = (end: ApprovalEnd | null, errorCode: string | null): void =>
    track(
      TrackingEventName.COMPUTER_ACCESS_APPROVAL_PROMPT_DONE,
      buildApprovalPromptDoneProperties({
        chatId,
        prompt,
        end,
        errorCode,
        shownAt: shownAt.current,
        endedAt: performance.now()
      })
    )

  const answer = async ({ optionId, words: given }: ApprovalChoice): Promise<void> => {
    setSent(optionId)
    setFailed(false)
    // Clears an earlier loss before the call. While isLost stays true, the card gets null as its
    // chosen option, even though sent is set.
    holdApproval(promptId, { isLost: false })
    // Words count only with a refusal. With "allow_once" and the words "not now", just promptId
    // and optionId are sent, and the words stay behind.
    const hasWords = optionId === "reject" && given !== ""
    try {
      const isTaken = await api.answerApprovalPrompt({
        promptId,
        optionId,
        ...(hasWords && { words: given })
      })
      if (isTaken) {
        // The desktop has them now. The page keeps a copy until the service has heard of the answer.
        draft.dropDraft()
        trackDone(toApprovalEnd({ optionId, hasWords }), null)
        return
      }
      // The draft is kept here, as the desktop did not take this answer.
      toast.info(t("answered_elsewhere"))
      trackDone(null, "not_taken")
    } catch (error) {
      setFailed(true)
      trackDone(null, readDesktopErrorCode(error))
    }
    // Reached when the answer was not taken or the call threw. The taken path returns earlier and
    // leaves sent set, so the card keeps showing the choice.
    setSent(null)
  }

  if (!draft.isLoaded) return null
  return (
    <ApprovalPromptCard
      prompt={prompt}
      position={position}
      count={count}
      words={words}
      onWordsChange={(written) => {
        holdApproval(promptId, { words: written })
        // An emptied field has to drop the draft: held words would be empty on the next mount, and
        // the old draft would come back.
        if (written === "") draft.dropDraft()
        else draft.saveDraft({ words: written })
      }}
      // An answer that got lost is not on its way any more.
      chosen={isLost ? null : sent}
      trouble={hasFailed ? "failed" : isLost ? "lost" : null}
      onAnswer={(choice) => void answer(choice)}
    />
  )
}
