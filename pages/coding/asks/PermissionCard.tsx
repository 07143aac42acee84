/*
 * Shows a request for permission and turns a press into the answer that is sent back. Buttons,
 * keys and the reason field all end in one function, which drops presses that come too early or
 * while an answer is under way, then tracks, sends and reports a failure in the card. The caller
 * owns the written reason and the submitting state, while the card keeps which button was pressed
 * and whether the last attempt failed. How far the details have been read decides what the
 * allowing buttons are told about their keys.
 */
import { useState, type KeyboardEvent, type Ref } from "react"
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import type {
  CallbackAnswer,
  PermissionOption,
  PermissionRequest
} from "#shared/service/code/callbacks.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { logFailure } from "../../base/telemetry/index.ts"
import { usePermissionTexts } from "../../parts/inbox/index.ts"
import {
  CommandButton,
  ConfirmationCard,
  ReadOnButton,
  RefusalReason,
  useIsArmed,
  useReadToEnd
} from "../../talk/asking/index.ts"
import { getChangedFileName, isKnownKind, PermissionDetails } from "./PermissionDetails.tsx"
import { useTrackRequestAnswer, type RequestPlace } from "./useTrackRequestAnswer.ts"

export interface PermissionCardProps {
  readonly callbackId: string
  readonly request: PermissionRequest
  /** Where the card stands, for telemetry. */
  readonly place: RequestPlace
  /** The answer is on its way. */
  readonly isSubmitting: boolean
  /** What to do instead, as far as it is written. */
  readonly reason: string
  readonly onReasonChange: (reason: string) => void
  /**
   * Must reject when the answer did not arrive. The card shows its failure message on a rejection
   * and takes anything else as success.
   */
  readonly onAnswer: (answer: CallbackAnswer) => Promise<unknown>
  readonly onKeyDown?: (event: KeyboardEvent<HTMLElement>) => void
  readonly ref?: Ref<HTMLElement>
}

/** Asks before the agent does something: exactly what, and for how long the answer holds. */
export function PermissionCard({
  callbackId,
  request,
  place,
  isSubmitting,
  reason,
  onReasonChange,
  onAnswer,
  onKeyDown,
  ref
}: PermissionCardProps) {
  const t = useTranslations("Code.session.request")
  const { toolTitle } = usePermissionTexts()
  const isArmed = useIsArmed(callbackId)
  // The mark goes to the end of the details, and isRead tells the buttons whether it was reached.
  // Both hooks take the callback id, so that their state belongs to this one request.
  const { endMark, isRead, readOn } = useReadToEnd(callbackId)
  const track = useTrackRequestAnswer(place)
  const [hasFailed, setHasFailed] = useState(false)
  /** The button that was pressed keeps the focus: it is busy, and not switched off. */
  const [chosen, setChosen] = useState<string | null>(null)

  // The kind goes to telemetry, the button tells which one to show as busy. Allowing options pass
  // their option id as the button, since two of them may share a kind. Errors are caught here,
  // which is why callers can drop the promise.
  const answer = async (result: CallbackAnswer, kind: string, button = kind): Promise<void> => {
    // This guards the keys and the reason field as well as the buttons, so it has to come before
    // any state is changed or anything is tracked.
    if (!isArmed || isSubmitting) return
    setChosen(button)
    setHasFailed(false)
    track.trackApprovalSubmitted(kind)
    try {
      await onAnswer(result)
      track.trackDone("approval", callbackId)
    } catch (error) {
      track.trackDone("approval", callbackId, error)
      logFailure("Failed to answer a request of the agent", { error })
      setHasFailed(true)
    }
  }
  // Written words win over the denying option, because an option id alone could not carry them. "
  // no  " is sent as confirmed false with the reason "no". Blank text with a denying option sends
  // that option's id, and without one it sends confirmed false alone.
  const deny = (option: PermissionOption | undefined) => {
    const words = reason.trim()
    return answer(
      words || !option ? { confirmed: false, ...(words && { reason: words }) } : toAnswer(option),
      "deny"
    )
  }
  // While an answer is sent, the pressed button is loading and the others are disabled. When
  // isSubmitting ends both are false again, although chosen keeps its value.
  const sendingOf = (button: string): Sending => ({
    isLoading: isSubmitting && chosen === button,
    isDisabled: isSubmitting && chosen !== button
  })
  const { effect, options } = request
  // The order of the options is kept, and it matters: the first allowing one becomes the primary
  // button and gets the approve key.
  const allowing = options.filter(({ kind }) => kind !== "deny")
  const denying = options.find(({ kind }) => kind === "deny")
  return (
    <ConfirmationCard
      ref={ref}
      title={
        <bdi>
          {isKnownKind(effect.kind)
            ? t(`titles.${effect.kind}`, { file: getChangedFileName(effect) })
            : toolTitle(request)}
        </bdi>
      }
      note={readOn && <ReadOnButton onReadOn={readOn} />}
      onKeyDown={onKeyDown}
    >
      <PermissionDetails request={request} endMark={endMark} />
      {hasFailed && (
        <p role="alert" className="text-danger">
          {t("failed")}
        </p>
      )}
      <div className="mt-0.5 flex flex-wrap items-center gap-2">
        {allowing.map((option, place) => (
          <OptionButton
            key={option.optionId}
            option={option}
            isFirst={place === 0}
            isRead={isRead}
            {...sendingOf(option.optionId)}
            onChoose={() => void answer(toAnswer(option), option.kind, option.optionId)}
          />
        ))}
        <DenyButton {...sendingOf("deny")} onDeny={() => void deny(denying)} />
        <RefusalReason
          label={t("reason")}
          value={reason}
          isBusy={isSubmitting}
          onChange={onReasonChange}
          onRefuse={() => void deny(denying)}
        />
      </div>
    </ConfirmationCard>
  )
}

interface Sending {
  readonly isLoading: boolean
  readonly isDisabled: boolean
}

interface OptionButtonProps extends Sending {
  readonly option: PermissionOption
  readonly isFirst: boolean
  /** All that it would allow was in view. */
  readonly isRead: boolean
  readonly onChoose: () => void
}

/** One way to allow it. What would be allowed from then on is said before it is pressed. */
function OptionButton({ option, isFirst, isRead, onChoose, ...sending }: OptionButtonProps) {
  const { optionLabel, grantScopeText } = usePermissionTexts()
  const { scopeLabel, grantScopes = [] } = option
  // A label that comes with the option replaces the list of scopes, even if it is empty. Otherwise
  // scopes without a text are left out, and if nothing remains the button has no tooltip.
  const scope =
    scopeLabel === undefined
      ? grantScopes.map(grantScopeText).filter(Boolean).join(", ")
      : showHiddenCharacters(scopeLabel)
  return (
    <CommandButton
      command={isFirst ? boundedCommands.approve : undefined}
      hasOtherKeys={!isRead}
      variant={isFirst ? "primary" : "secondary"}
      {...sending}
      title={scope || undefined}
      onClick={onChoose}
    >
      {optionLabel(option)}
    </CommandButton>
  )
}

interface DenyButtonProps extends Sending {
  readonly onDeny: () => void
}

function DenyButton({ onDeny, ...sending }: DenyButtonProps) {
  const t = useTranslations("Code.session.thread.permission")
  return (
    <CommandButton command={boundedCommands.decline} variant="ghost" {...sending} onClick={onDeny}>
      {t("deny")}
    </CommandButton>
  )
}

const toAnswer = ({ optionId }: PermissionOption): CallbackAnswer => ({ optionId })
