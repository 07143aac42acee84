import { useRef, useState, type KeyboardEvent, type ReactNode } from "react"
import { boundedCommands, confirmationBoundary } from "#shared/desktop/keybindings/index.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import {
  IconChevronDownSm,
  IconChevronUpSm,
  IconShieldCheck,
  SivoButton,
  SivoInput,
  Accordion
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SivoKeybindingBoundary } from "../../../base/keybindings/index.ts"
import { useChatInput } from "../../composer/index.ts"
import { InteractionCard } from "../InteractionCard.tsx"
import { sendLettersToComposer } from "../sendLettersToComposer.ts"
import { useCardFocus } from "../useCardFocus.ts"
import { useIsArmed } from "../useIsArmed.ts"
import { ButtonCommand } from "./ButtonCommand.tsx"
import { ConfirmationStatus } from "./ConfirmationStatus.tsx"
import type { HeldAnswers } from "./heldAnswers.ts"
import { ReadOnButton } from "./ReadOnButton.tsx"
import { ToolArguments } from "./ToolArguments.tsx"
import type { PendingToolConfirmationItem, ToolConfirmationRequest } from "./ToolConfirmation.ts"
import type { ToolConfirmationChatInput } from "./useActivePendingToolConfirmationChatInputInteraction.ts"
import { useReadToEnd } from "./useReadToEnd.tsx"

export interface ToolConfirmationCardProps extends ToolConfirmationChatInput {
  readonly items: readonly PendingToolConfirmationItem[]
  /** What did not get through goes out by itself once there is a connection. */
  readonly isOffline: boolean
  /** What the service says to answers that it has not taken. */
  readonly refusal?: string | null
}

/** Asks for one call after the other whether it may be made. */
export function ToolConfirmationCard({
  items,
  currentItem,
  held,
  isOffline,
  refusal = null,
  answer,
  changeAnswers,
  ...others
}: ToolConfirmationCardProps) {
  const t = useTranslations("Chat.tool_confirmation")
  const input = useChatInput()
  const card = useRef<HTMLElement>(null)
  useCardFocus(card)
  const [isOpen, setOpen] = useState(true)
  const isFailed = held.status === "failed"
  const isBusy = held.status === "queued" || held.status === "sending"
  const item = currentItem ?? items.at(-1)!
  const { endMark, isRead, readOn } = useReadToEnd(item.id)
  const { displayName, integrationName: integration } = item.toolCall
  const tool = showHiddenCharacters(displayName, "line")
  const actions = {
    ...others,
    // The button that was pressed goes with its question. The next one has the card's keys.
    answer(request: ToolConfirmationRequest) {
      answer(request)
      card.current?.focus({ preventScroll: true })
    },
    changeAnswers() {
      changeAnswers()
      card.current?.focus({ preventScroll: true })
    }
  }

  const handleKeyDown = (event: KeyboardEvent<HTMLElement>): void => {
    const isPress = event.key === "Enter" || event.key === " "
    // A button that has the focus is pressed itself, whatever the card's keys are.
    if (isPress && event.target !== event.currentTarget) event.stopPropagation()
    sendLettersToComposer(event, input.current)
  }

  return (
    <SivoKeybindingBoundary asChild boundary={confirmationBoundary}>
      <InteractionCard
        ref={card}
        kind="permission"
        onKeyDown={handleKeyDown}
        title={
          isFailed
            ? t("failed_title")
            : integration
              ? t("title_with_integration", { integration, tool })
              : t("title", { tool })
        }
        aside={
          <span className="flex items-center gap-2 pt-0.5 text-ui-xs font-regular text-muted">
            {items.length > 1 &&
              !isFailed &&
              t("position", { position: items.indexOf(item) + 1, count: items.length })}
            {readOn && !isFailed && !isBusy && (
              <ReadOnButton onReadOn={isOpen ? readOn : () => setOpen(true)} />
            )}
            {!isFailed && (
              <SivoButton
                variant="ghost"
                size="2xs"
                mode="icon-only"
                icon={isOpen ? IconChevronUpSm : IconChevronDownSm}
                aria-label={t("details")}
                aria-expanded={isOpen}
                onClick={() => setOpen(!isOpen)}
                className="aria-expanded:bg-transparent"
              />
            )}
            {isBusy || isFailed ? (
              <ConfirmationStatus status={isBusy ? "loading" : "error"} />
            ) : (
              <IconShieldCheck size={16} aria-hidden />
            )}
          </span>
        }
      >
        {isFailed ? (
          <Failure {...actions} isOffline={isOffline} refusal={refusal} />
        ) : (
          <Question
            // Nothing that was opened or typed for one call is there for the next.
            key={item.id}
            {...actions}
            item={item}
            held={held}
            isBusy={isBusy}
            isOpen={isOpen}
            isRead={isRead}
            endMark={endMark}
            others={items.filter(({ id }) => !held.answers.some((answer) => answer.id === id))}
          />
        )}
      </InteractionCard>
    </SivoKeybindingBoundary>
  )
}

type Actions = Omit<ToolConfirmationChatInput, "held" | "currentItem">

interface QuestionProps extends Actions {
  readonly item: PendingToolConfirmationItem
  /** All that have no answer yet, with this one. */
  readonly others: readonly PendingToolConfirmationItem[]
  readonly held: HeldAnswers
  readonly isBusy: boolean
  /** Shows what the call would be made with. */
  readonly isOpen: boolean
  /** The end of that was in view. */
  readonly isRead: boolean
  readonly endMark: ReactNode
}

function Question({
  item,
  others,
  held,
  isBusy,
  isOpen,
  isRead,
  endMark,
  answer,
  setReason
}: QuestionProps) {
  const t = useTranslations("Chat.tool_confirmation")
  const isArmed = useIsArmed(item.id)
  const [allowButton, setAllowButton] = useState<HTMLElement | null>(null)
  const [denyButton, setDenyButton] = useState<HTMLElement | null>(null)
  const { toolCall, remember, permissionIdentity } = item
  const reason = held.reasons[item.id] ?? ""
  const deny = () => answer({ confirmation: "deny", reason: reason.trim() })
  const sameCount = others.filter(
    ({ id, permissionIdentity: other }) =>
      id !== item.id &&
      permissionIdentity?.functionName !== undefined &&
      other?.functionName === permissionIdentity.functionName &&
      other.integrationId === permissionIdentity.integrationId
  ).length
  return (
    <>
      <Accordion isOpen={isOpen}>
        <ToolArguments input={toolCall.arguments} endMark={endMark} />
      </Accordion>
      {toolCall.confirmationReason && (
        <p className="wrap-anywhere text-muted">{toolCall.confirmationReason}</p>
      )}
      <div className="mt-0.5 flex flex-wrap items-center gap-2">
        <SivoButton
          ref={setAllowButton}
          isLoading={isBusy}
          onClick={() => isArmed && answer({ confirmation: "allow" })}
        >
          {t("allow_once")}
          <ButtonCommand command={boundedCommands.approve} button={allowButton} isOff={!isRead} />
        </SivoButton>
        {remember?.allowedScopes.includes("user") && (
          <SivoButton
            variant="secondary"
            isDisabled={isBusy}
            onClick={() => isArmed && answer({ confirmation: "allow", rememberScope: "user" })}
          >
            {sameCount > 0 ? t("always_allow_several", { count: sameCount }) : t("always_allow")}
          </SivoButton>
        )}
        <SivoButton
          ref={setDenyButton}
          variant="ghost"
          isDisabled={isBusy}
          onClick={() => isArmed && deny()}
        >
          {t("deny")}
          <ButtonCommand command={boundedCommands.decline} button={denyButton} />
        </SivoButton>
        <SivoInput
          value={reason}
          aria-label={t("reason")}
          placeholder={t("reason")}
          isDisabled={isBusy}
          onChange={({ target }) => setReason(target.value)}
          onKeyDown={(event) => {
            if (event.key !== "Enter" || event.nativeEvent.isComposing) return
            event.preventDefault()
            // Whoever has given a reason means this call.
            if (reason.trim() && !event.repeat) deny()
          }}
          className="min-w-32 flex-1 basis-32"
        />
      </div>
    </>
  )
}

function Failure({
  isOffline,
  refusal,
  sendAgain,
  changeAnswers
}: Actions & Pick<ToolConfirmationCardProps, "isOffline" | "refusal">) {
  const t = useTranslations("Chat.tool_confirmation")
  const isArmed = useIsArmed("failed")
  const [button, setButton] = useState<HTMLElement | null>(null)
  return (
    <>
      <div role="alert" className="text-muted">
        {refusal && <p>{refusal}</p>}
        <p>{isOffline ? t("failed_offline") : t("failed")}</p>
      </div>
      <div className="flex flex-wrap gap-2">
        <SivoButton ref={setButton} onClick={() => isArmed && sendAgain()}>
          {t("send_again")}
          <ButtonCommand command={boundedCommands.approve} button={button} />
        </SivoButton>
        <SivoButton variant="secondary" onClick={changeAnswers}>
          {t("change_answers")}
        </SivoButton>
      </div>
    </>
  )
}
