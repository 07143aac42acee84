/*
 * Shows the waiting calls one at a time and hands each choice to its owner, keeping no answers of
 * its own. The held status picks the body: Failure when the answers did not get through, otherwise
 * Question, which is locked while they are on their way. The fold and the reading state live in
 * the outer card because the note above and the question below both need them. Until the end of
 * the arguments was in view, the allow button gives up its key, which the read-on button in the
 * note uses.
 */
import { useState, type ReactNode } from "react"
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { Accordion, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CommandButton } from "../CommandButton.tsx"
import { ConfirmationCard } from "../ConfirmationCard.tsx"
import { RefusalReason } from "../RefusalReason.tsx"
import { useAboveComposer } from "../useAboveComposer.ts"
import { useIsArmed } from "../useIsArmed.ts"
import { ConfirmationStatus } from "./ConfirmationStatus.tsx"
import type { HeldAnswers } from "./heldAnswers.ts"
import { ReadOnButton } from "./ReadOnButton.tsx"
import { ToolArguments } from "./ToolArguments.tsx"
import type { PendingToolConfirmationItem, ToolConfirmationRequest } from "./ToolConfirmation.ts"
import type { ToolConfirmationChatInput } from "./useActivePendingToolConfirmationChatInputInteraction.ts"
import { useReadToEnd } from "./useReadToEnd.tsx"

export interface ToolConfirmationCardProps extends ToolConfirmationChatInput {
  /**
   * Answered calls are in here too, since the position and the total in the note are counted from
   * it.
   */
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
  const card = useAboveComposer()
  const [isOpen, setOpen] = useState(true)
  const isFailed = held.status === "failed"
  // Queued and sending look alike: the question stays, with a spinner and its buttons locked.
  const isBusy = held.status === "queued" || held.status === "sending"
  // When no item is left to ask about, the last one stays on show while the answers go out. The
  // list must therefore hold at least one item.
  const item = currentItem ?? items.at(-1)!
  const { endMark, isRead, readOn } = useReadToEnd(item.id)
  const { displayName, integrationName } = item.toolCall
  const tool = showHiddenCharacters(displayName, "line")
  const integration = integrationName && showHiddenCharacters(integrationName, "line")
  // Wraps the two actions that replace what is on show, so that the focus returns to the card.
  // Without that it would be lost with the removed button. The other actions pass through
  // unchanged.
  const actions = {
    ...others,
    // The button that was pressed goes with its question. The next one has the card's keys.
    answer(request: ToolConfirmationRequest) {
      // Calls the prop and not this method, as a method's name is not in scope within its own
      // body.
      answer(request)
      card.ref.current?.focus({ preventScroll: true })
    },
    changeAnswers() {
      changeAnswers()
      card.ref.current?.focus({ preventScroll: true })
    }
  }

  // While the details are folded, the read-on button only opens them; the next press calls readOn.
  return (
    <ConfirmationCard
      {...card}
      title={
        isFailed
          ? t("failed_title")
          : integration
            ? t("title_with_integration", { integration, tool })
            : t("title", { tool })
      }
      note={
        <>
          {items.length > 1 &&
            !isFailed &&
            t("position", { position: items.indexOf(item) + 1, count: items.length })}
          {readOn && !isFailed && !isBusy && (
            <ReadOnButton onReadOn={isOpen ? readOn : () => setOpen(true)} />
          )}
        </>
      }
      fold={isFailed ? undefined : { isOpen, label: t("details"), onChange: setOpen }}
      mark={
        isBusy || isFailed ? (
          <ConfirmationStatus status={isBusy ? "loading" : "error"} />
        ) : undefined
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
    </ConfirmationCard>
  )
}

/**
 * What the two bodies can do. The state is left out: Question gets it through props of its own,
 * and Failure needs none of it.
 */
type Actions = Omit<ToolConfirmationChatInput, "held" | "currentItem">

interface QuestionProps extends Actions {
  readonly item: PendingToolConfirmationItem
  /** All that have no answer yet, with this one. */
  readonly others: readonly PendingToolConfirmationItem[]
  /**
   * Read here just for the typed reason.
   */
  readonly held: HeldAnswers
  readonly isBusy: boolean
  /** Shows what the call would be made with. */
  readonly isOpen: boolean
  /** The end of that was in view. */
  readonly isRead: boolean
  /**
   * Goes behind the last argument, where its coming into view tells that all was read.
   */
  readonly endMark: ReactNode
}

/**
 * Asks about a single call. It is mounted anew for each item, yet a typed reason outlasts that,
 * because it is held under the item's id outside.
 */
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
  // Tied to the item, so a press meant for the question before does not answer this one. The
  // buttons check it when pressed and are not disabled by it, so they look the same before and
  // after.
  const isArmed = useIsArmed(item.id)
  const { toolCall, remember, permissionIdentity } = item
  const reason = held.reasons[item.id] ?? ""
  // Trimmed only on the way out, so that spaces stay while one is typing. Spaces alone become "",
  // which toCallbackResults leaves out of the result.
  const deny = () => answer({ confirmation: "deny", reason: reason.trim() })
  // Other unanswered calls of the same function and integration, for the label of the lasting
  // permission. With two calls of one function and one of another waiting, the first gives 1; at 0
  // the label names no number. A call without a function name counts none.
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
        <p dir="auto" className="wrap-anywhere text-muted">
          {showHiddenCharacters(toolCall.confirmationReason)}
        </p>
      )}
      <div className="mt-0.5 flex flex-wrap items-center gap-2">
        <CommandButton
          command={boundedCommands.approve}
          hasOtherKeys={!isRead}
          isLoading={isBusy}
          onClick={() => isArmed && answer({ confirmation: "allow" })}
        >
          {t("allow_once")}
        </CommandButton>
        {remember?.allowedScopes.includes("user") && (
          <SivoButton
            variant="secondary"
            isDisabled={isBusy}
            onClick={() => isArmed && answer({ confirmation: "allow", rememberScope: "user" })}
          >
            {sameCount > 0 ? t("always_allow_several", { count: sameCount }) : t("always_allow")}
          </SivoButton>
        )}
        <CommandButton
          command={boundedCommands.decline}
          variant="ghost"
          isDisabled={isBusy}
          onClick={() => isArmed && deny()}
        >
          {t("deny")}
        </CommandButton>
        <RefusalReason
          label={t("reason")}
          value={reason}
          isBusy={isBusy}
          onChange={setReason}
          onRefuse={deny}
        />
      </div>
    </>
  )
}

/**
 * Offers two ways on: the same answers once more, on the key that otherwise allows, or back to
 * changing them. A refusal from the service stands above the general text.
 */
function Failure({
  isOffline,
  refusal,
  sendAgain,
  changeAnswers
}: Actions & Pick<ToolConfirmationCardProps, "isOffline" | "refusal">) {
  const t = useTranslations("Chat.tool_confirmation")
  // The fixed name arms this view as a question of its own, so the key press that gave the last
  // answer does not send again at once.
  const isArmed = useIsArmed("failed")
  return (
    <>
      <div role="alert" className="text-muted">
        {refusal && <p>{refusal}</p>}
        <p>{isOffline ? t("failed_offline") : t("failed")}</p>
      </div>
      <div className="flex flex-wrap gap-2">
        <CommandButton command={boundedCommands.approve} onClick={() => isArmed && sendAgain()}>
          {t("send_again")}
        </CommandButton>
        <SivoButton variant="secondary" onClick={changeAnswers}>
          {t("change_answers")}
        </SivoButton>
      </div>
    </>
  )
}
