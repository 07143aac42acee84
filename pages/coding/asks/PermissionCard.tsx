import { useState, type KeyboardEvent, type Ref } from "react"
import { boundedCommands, confirmationBoundary } from "#shared/desktop/keybindings/index.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import type {
  CallbackAnswer,
  PermissionOption,
  PermissionRequest
} from "#shared/service/code/callbacks.ts"
import { IconShieldCheck, SivoButton, SivoInput } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { SivoKeybindingBoundary } from "../../base/keybindings/index.ts"
import { usePermissionTexts } from "../../parts/inbox/index.ts"
import {
  ButtonCommand,
  InteractionCard,
  ReadOnButton,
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
  const { endMark, isRead, readOn } = useReadToEnd(callbackId)
  const track = useTrackRequestAnswer(place)
  const [hasFailed, setHasFailed] = useState(false)
  /** The button that was pressed keeps the focus: it is busy, and not switched off. */
  const [chosen, setChosen] = useState<string | null>(null)

  const answer = async (result: CallbackAnswer, kind: string, button = kind): Promise<void> => {
    if (!isArmed || isSubmitting) return
    setChosen(button)
    setHasFailed(false)
    track.trackApprovalSubmitted(kind)
    try {
      await onAnswer(result)
      track.trackDone("approval", true)
    } catch (error) {
      track.trackDone("approval", false)
      console.warn("Failed to answer a request of the agent", { error })
      setHasFailed(true)
    }
  }
  const deny = (option: PermissionOption | undefined) => {
    const words = reason.trim()
    return answer(
      words || !option ? { confirmed: false, ...(words && { reason: words }) } : toAnswer(option),
      "deny"
    )
  }
  const sendingOf = (button: string): Sending => ({
    isLoading: isSubmitting && chosen === button,
    isDisabled: isSubmitting && chosen !== button
  })
  const { effect, options } = request
  const allowing = options.filter(({ kind }) => kind !== "deny")
  const denying = options.find(({ kind }) => kind === "deny")
  return (
    <SivoKeybindingBoundary asChild boundary={confirmationBoundary}>
      <InteractionCard
        ref={ref}
        kind="permission"
        title={
          <bdi>
            {isKnownKind(effect.kind)
              ? t(`titles.${effect.kind}`, { file: getChangedFileName(effect) })
              : toolTitle(request)}
          </bdi>
        }
        aside={
          <span className="flex items-center gap-2 pt-0.5 text-muted">
            {readOn && <ReadOnButton onReadOn={readOn} />}
            <IconShieldCheck size={16} aria-hidden />
          </span>
        }
        onKeyDown={(event) => {
          const isPress = event.key === "Enter" || event.key === " "
          // A button that has the focus is pressed itself, whatever the card's keys are.
          if (isPress && event.target !== event.currentTarget) event.stopPropagation()
          onKeyDown?.(event)
        }}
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
          <SivoInput
            value={reason}
            aria-label={t("reason")}
            placeholder={t("reason")}
            readOnly={isSubmitting}
            onChange={({ target }) => onReasonChange(target.value)}
            onKeyDown={(event) => {
              if (event.key !== "Enter" || event.nativeEvent.isComposing) return
              event.preventDefault()
              if (reason.trim() && !event.repeat) void deny(denying)
            }}
            className="min-w-32 flex-1 basis-32"
          />
        </div>
      </InteractionCard>
    </SivoKeybindingBoundary>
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
  const [button, setButton] = useState<HTMLElement | null>(null)
  const { scopeLabel, grantScopes = [] } = option
  const scope =
    scopeLabel === undefined
      ? grantScopes.map(grantScopeText).filter(Boolean).join(", ")
      : showHiddenCharacters(scopeLabel)
  return (
    <SivoButton
      ref={setButton}
      variant={isFirst ? "primary" : "secondary"}
      {...sending}
      title={scope || undefined}
      onClick={onChoose}
    >
      {optionLabel(option)}
      {isFirst && (
        <ButtonCommand command={boundedCommands.approve} button={button} isOff={!isRead} />
      )}
    </SivoButton>
  )
}

interface DenyButtonProps extends Sending {
  readonly onDeny: () => void
}

function DenyButton({ onDeny, ...sending }: DenyButtonProps) {
  const t = useTranslations("Code.session.thread.permission")
  const [button, setButton] = useState<HTMLElement | null>(null)
  return (
    <SivoButton ref={setButton} variant="ghost" {...sending} onClick={onDeny}>
      {t("deny")}
      <ButtonCommand command={boundedCommands.decline} button={button} />
    </SivoButton>
  )
}

const toAnswer = ({ optionId }: PermissionOption): CallbackAnswer => ({ optionId })
