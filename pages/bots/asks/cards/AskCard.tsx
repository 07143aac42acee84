/*
 * Shows one item that a bot has put before its user, with the means to answer, postpone or dismiss
 * it. `AskCard` waits for the stored draft and looks after the focus. `LoadedCard` then builds the
 * controls once and gives them both to the card and to the buttons below, so that the two agree on
 * what is being sent. `drawCard` picks the card by the item's kind.
 */
import { useLayoutEffect, useRef, type ReactNode } from "react"
import type { InboxItem, InboxItemOf } from "#shared/records/bots/InboxItem.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useNow } from "../../../base/i18n/index.ts"
import { UserAppConnections } from "../../../parts/connectors/index.ts"
import { NotificationMessage, PaneLoading } from "../../../parts/inbox/index.ts"
import { formatAgePhrase, useDatesCopy } from "../../../parts/schedules/index.ts"
import type { AnswerDraft } from "../../../talk/asking/index.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import { ApprovalCard } from "./approval/ApprovalCard.tsx"
import type { AskCardProps } from "./AskCardProps.ts"
import { useAskDraft, type AskDraft } from "./askDraft.ts"
import { AskTrouble } from "./AskTrouble.tsx"
import { ConnectCard } from "./ConnectCard.tsx"
import { HireCard } from "./hire/HireCard.tsx"
import { NoticeCard } from "./NoticeCard.tsx"
import { PluginCard } from "./PluginCard.tsx"
import { ProjectCard } from "./ProjectCard.tsx"
import { QuestionCard } from "./question/QuestionCard.tsx"
import { UnknownKindCard } from "./UnknownKindCard.tsx"
import { useAskControls, type AskControls } from "./useAskControls.ts"

/** One card: the item, whose it is, and what can be done about it. */
export interface CardProps<Kind extends InboxItem["kind"]> extends AskControls {
  /**
   * The same ask, narrowed to one kind, so that a card can read that kind's fields without
   * checking.
   */
  readonly ask: AskCardProps<InboxItemOf<Kind>>
}

/** Something that a bot puts before its user, to be answered on the spot. */
export function AskCard(ask: AskCardProps) {
  // The draft belongs to this bot and this item, so what was begun for one ask doesn't turn up in
  // another.
  const drafts = useAskDraft(ask.botId, ask.item.inboxItemId)
  const card = useRef<HTMLDivElement>(null)
  const { isLoaded } = drafts
  // Runs before the browser paints, and again when the draft has loaded; until then there is no
  // card to look in. Focus moves inward just when the surrounding section itself has it, so a user
  // who is busy elsewhere isn't pulled away.
  useLayoutEffect(() => {
    const pane = card.current?.closest("section")
    // Whoever has come here by the keyboard was faster than the draft.
    if (isLoaded && pane === document.activeElement) card.current?.querySelector("section")?.focus()
  }, [isLoaded])
  // Must stay below the hooks, which have to run in the same order whether the draft is there or
  // not.
  if (!isLoaded) return <PaneLoading />
  return (
    <div ref={card}>
      <UserAppConnections>
        <LoadedCard ask={ask} drafts={drafts} />
      </UserAppConnections>
    </div>
  )
}

interface LoadedCardProps {
  readonly ask: AskCardProps
  readonly drafts: AnswerDraft<AskDraft>
}

/**
 * A component of its own, so that the controls are first made with a loaded draft and never with
 * an empty one that is filled later.
 */
function LoadedCard({ ask, drafts }: LoadedCardProps) {
  const t = useAskTexts()
  const dates = useDatesCopy()
  // Renewed once a minute, so that the age in the heading moves on while the card stays open.
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const controls = useAskControls(ask, drafts)
  const { item, write, onSnooze, onDismiss } = ask
  const when = formatAgePhrase(item.createdAt, now, dates)
  // A notice asks for nothing: its heading says "told", and it gets neither "later" nor "dismiss".
  const isNotice = item.kind === "notice"
  return (
    <>
      <div className="mb-2 grid gap-1 px-hang text-ui-sm">
        <NotificationMessage>
          {t(isNotice ? "card.told" : "card.asked", { when })}
        </NotificationMessage>
        <AskTrouble write={write} />
      </div>
      {drawCard({ ...controls, ask })}
      {!isNotice && (
        <div className="flex flex-wrap gap-1 px-hang">
          <SivoButton
            variant="ghost"
            size="xs"
            {...controls.stateOf("later")}
            onClick={() => controls.press(onSnooze, "later")}
            className="-ms-2"
          >
            {t("card.later")}
          </SivoButton>
          {/* What has a "no" of its own needs no second one. */}
          {(item.kind === "question" || item.kind === "project") && (
            <SivoButton
              variant="ghost"
              size="xs"
              {...controls.stateOf("dismiss")}
              onClick={() => controls.press(onDismiss, "dismiss")}
            >
              {t(
                item.kind === "project"
                  ? "project.decline"
                  : item.computerAsk
                    ? "computer_ask.not_done"
                    : "card.dismiss"
              )}
            </SivoButton>
          )}
        </div>
      )}
    </>
  )
}

/**
 * `card` is what remains without `ask`: the controls, passed on unchanged.
 */
function drawCard({ ask, ...card }: CardProps<InboxItem["kind"]>): ReactNode {
  const { item } = ask
  // Each case puts the narrowed `item` back into a copy of `ask`. Passing `ask` as it is wouldn't
  // do, since the check on `item.kind` narrows the variable and not the object it came from.
  switch (item.kind) {
    case "question":
      return <QuestionCard {...card} ask={{ ...ask, item }} />
    case "approval":
      return <ApprovalCard {...card} ask={{ ...ask, item }} />
    case "hire":
      return <HireCard {...card} ask={{ ...ask, item }} />
    case "plugin":
      return <PluginCard {...card} ask={{ ...ask, item }} />
    case "connect":
      return <ConnectCard {...card} ask={{ ...ask, item }} />
    case "project":
      return <ProjectCard {...card} ask={{ ...ask, item }} />
    case "notice":
      return <NoticeCard {...card} ask={{ ...ask, item }} />
    // An item may carry a kind that isn't listed above. It still gets a card, which is told no
    // more than the bot's name.
    default:
      return <UnknownKindCard botName={ask.botName} />
  }
}
