/*
 * Draws the inside of the tray: either one ask as a card, or the waiting asks as rows with the
 * answered ones folded below. It keeps no state of its own. Which ask is shown and whether the
 * answered ones are unfolded come in as props, and presses go back out through callbacks. The card
 * learns through a context whether the composer takes its answers.
 */
import type { KeyboardEvent } from "react"
import {
  cn,
  findFocusable,
  findPlaceAfterKey,
  IconChevronDownSm,
  SivoButton
} from "../../../base/design-system/index.ts"
import { formatAge, useDatesCopy } from "../../../parts/schedules/index.ts"
import { useBotId, useListedKivets } from "../../procedures/index.ts"
import { AskInPlace } from "../inbox/AskInPlace.tsx"
import { ListedChonkFace } from "../inbox/ListedChonkFace.tsx"
import { trayRowTitle } from "../words/itemText.ts"
import { outcomeOf } from "../words/outcomes.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import { AskClaimsContext, type AskClaims } from "./AskClaims.ts"
import type { TrayAsk } from "./trayAsks.ts"
import { TrayFace } from "./TrayFace.tsx"

export interface TrayBodyProps {
  readonly waiting: readonly TrayAsk[]
  readonly done: readonly TrayAsk[]
  /** The one that is shown as a card. */
  readonly shown: TrayAsk | undefined
  /** Milliseconds since the epoch. */
  readonly now: number
  readonly computerCount: number
  /** Takes answers in words. */
  readonly claims: AskClaims | null
  /** What was answered is unfolded below what waits. */
  readonly isDoneOpen: boolean
  readonly onToggleDone: () => void
  readonly onOpen: (ask: TrayAsk) => void
  readonly onList: () => void
  readonly onSettled: (ask: TrayAsk) => void
}

/** What waits, as rows or as one card. */
export function TrayBody({ shown, ...props }: TrayBodyProps) {
  const t = useAskTexts()
  // All props but the shown ask stay together, so that they can be handed on to DoneAsks.
  const { waiting, done, now, computerCount, claims, onOpen, onList, onSettled } = props
  if (shown) {
    // The way back to the list is offered from two waiting asks on. The key on the card makes
    // React start afresh for another ask, so nothing typed for one turns up in the next. Without
    // claims the context is null, and the card uses its own fields.
    const { key, botId, botName, item } = shown
    return (
      <div className="max-h-[50vh] overflow-y-auto p-2">
        {waiting.length > 1 && (
          <SivoButton variant="ghost" size="xs" className="ms-4" onClick={onList}>
            {t("tray.all")}
          </SivoButton>
        )}
        <AskClaimsContext value={claims && { claims, cardId: key }}>
          <AskInPlace
            key={key}
            botId={botId}
            botName={botName}
            item={item}
            now={now}
            computerCount={computerCount}
            onSettled={() => onSettled(shown)}
          />
        </AskClaimsContext>
      </div>
    )
  }
  // The handler sits on the container, so key presses from any button inside bubble up to it.
  return (
    <div className="max-h-60 overflow-y-auto py-1" onKeyDown={stepAlongRows}>
      <ul>
        {waiting.map((ask) => (
          <li key={ask.key}>
            <button
              type="button"
              className="flex w-full min-w-0 items-center gap-2 px-hang py-1.5 text-start hover:bg-state-hover"
              onClick={() => onOpen(ask)}
            >
              <TrayRow ask={ask} now={now} />
            </button>
          </li>
        ))}
      </ul>
      {done.length > 0 && <DoneAsks {...props} />}
    </div>
  )
}

function TrayRow({ ask, now }: { readonly ask: TrayAsk; readonly now: number }) {
  const t = useAskTexts()
  const dates = useDatesCopy()
  // A face is needed just for asks of another bot than the one whose page this is.
  const isOthers = ask.botId !== useBotId()
  // Not fetched for the page's own bot. Until it has loaded, the face is drawn without the list.
  const { data } = useListedKivets({ enabled: isOthers })
  // The title is isolated in its direction, so a name written from right to left does not disturb
  // the age beside it.
  return (
    <>
      {isOthers && (
        <TrayFace>
          <ListedChonkFace botId={ask.botId} name="" size="row" isAsleep kivets={data?.kivets} />
        </TrayFace>
      )}
      <bdi className="min-w-0 flex-1 truncate">{trayRowTitle(ask.item, ask.botName, t)}</bdi>
      <span className="shrink-0 text-ui-xs text-subtle">
        {formatAge(ask.item.createdAt, now, dates)}
      </span>
    </>
  )
}

/** What was answered lately, for whoever wants to see once more what they have said. */
function DoneAsks({
  done,
  isDoneOpen: isOpen,
  onToggleDone
}: Pick<TrayBodyProps, "done" | "isDoneOpen" | "onToggleDone">) {
  const t = useAskTexts()
  // While folded, the list is not rendered at all, and aria-expanded tells assistive technology
  // which it is. Plain parts of an outcome are shown as they are, and strong ones in bold.
  return (
    <div className="border-t border-default pt-1">
      <button
        type="button"
        aria-expanded={isOpen}
        className="flex w-full items-center gap-2 px-hang py-1.5 text-start text-subtle"
        onClick={onToggleDone}
      >
        {t("tray.done", { count: done.length })}
        <IconChevronDownSm aria-hidden className={cn("size-4", isOpen && "rotate-180")} />
      </button>
      {isOpen && (
        <ul className="pb-1">
          {done.map(({ key, item, botName }) => (
            <li key={key} className="px-hang py-1">
              <bdi className="block truncate">{trayRowTitle(item, botName, t)}</bdi>
              <span className="block text-ui-xs wrap-anywhere text-subtle">
                {outcomeOf(item, t).map((words) =>
                  typeof words === "string" ? words : <b key={words.strong}>{words.strong}</b>
                )}
              </span>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}

/** The arrow keys go from row to row, and around. */
function stepAlongRows(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== "ArrowDown" && event.key !== "ArrowUp") return
  // Searches the whole container, so the button that unfolds the answered asks is a stop as well.
  const buttons = findFocusable(event.currentTarget, "button")
  const from = buttons.indexOf(document.activeElement as HTMLElement)
  // With the focus elsewhere the key keeps its usual effect, which is why this comes before
  // preventDefault.
  if (from === -1) return
  // Otherwise the arrow would scroll the list as well as move the focus.
  event.preventDefault()
  // With three buttons, ArrowDown on the last, at 2, leads to 0, and ArrowUp on the first leads to
  // 2.
  const to = findPlaceAfterKey(event.key, { from, count: buttons.length, isRing: true })
  if (to !== null) buttons[to]?.focus()
}
