import { useRef, useState, type KeyboardEvent } from "react"
import { flushSync } from "react-dom"
import { cn, IconChevronDownSm, SivoButton } from "../../../base/design-system/index.ts"
import { AskInPlace } from "../inbox/AskInPlace.tsx"
import { useInbox } from "../inbox/useInbox.ts"
import { trayRowTitle } from "../words/itemText.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import { trayAsksIn, type TrayAsk } from "./trayAsks.ts"

/** Folded to a line, a list of what waits, or one card. */
type TrayView =
  | { readonly kind: "folded" }
  | { readonly kind: "list" }
  | { readonly kind: "card"; readonly key: string }

const FOLDED: TrayView = { kind: "folded" }
const TRAY_LIST: TrayView = { kind: "list" }

interface AskTrayProps {
  readonly asks: readonly TrayAsk[]
  /** Milliseconds since the epoch. */
  readonly now: number
  readonly computerCount: number
  /** The last one is answered. */
  readonly onEmptied: () => void
}

/** What waits for the user beside the composer, to be answered without leaving the thread. */
export function AskTray({ asks, now, computerCount, onEmptied }: AskTrayProps) {
  const t = useAskTexts()
  const { writes } = useInbox(now)
  const [view, setView] = useState(FOLDED)
  const tray = useRef<HTMLElement>(null)
  const waiting = trayAsksIn({ asks, writes }, now, view.kind === "card" ? view.key : null)
  const shown = view.kind === "card" ? waiting.find(({ key }) => key === view.key) : undefined
  if (waiting.length === 0) return null

  /** The focus goes along, as if its user had moved it. */
  const show = (next: TrayView, selector: string): void => {
    flushSync(() => setView(next))
    tray.current?.querySelector<HTMLElement>(selector)?.focus()
  }
  const toList = () => show(TRAY_LIST, "li button")
  const fold = () => show(FOLDED, "[data-tray-header]")
  const step = (event: KeyboardEvent): void => {
    if (event.defaultPrevented) return
    if (event.key === "Escape" && view.kind !== "folded") {
      event.preventDefault()
      if (view.kind === "card") toList()
      else fold()
    }
    if (view.kind === "list" && (event.key === "ArrowDown" || event.key === "ArrowUp")) {
      const buttons = [...(tray.current?.querySelectorAll<HTMLElement>("li button") ?? [])]
      const at = buttons.indexOf(document.activeElement as HTMLElement)
      if (at === -1) return
      event.preventDefault()
      buttons.at((at + (event.key === "ArrowDown" ? 1 : -1)) % buttons.length)?.focus()
    }
  }
  const isOpen = view.kind !== "folded"
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- leads out and along
    <section
      ref={tray}
      aria-label={t("tray.name")}
      className="mb-2 rounded-card-md border border-default bg-card text-ui-sm"
      onKeyDown={step}
    >
      <button
        type="button"
        data-tray-header
        aria-expanded={isOpen}
        className="flex w-full items-center gap-2 px-hang py-2 text-start font-medium"
        onClick={() => (isOpen ? fold() : toList())}
      >
        <span className="min-w-0 flex-1 truncate">
          {waiting.length === 1
            ? trayRowTitle(waiting[0]!.item, waiting[0]!.botName, t)
            : t("tray.waiting", { count: waiting.length })}
        </span>
        <IconChevronDownSm className={cn("size-4 shrink-0 text-muted", !isOpen && "rotate-180")} />
      </button>
      {view.kind === "list" && (
        <ul className="max-h-60 overflow-y-auto border-t border-default py-1">
          {waiting.map(({ key, item, botName }) => (
            <li key={key}>
              <button
                type="button"
                className="flex w-full min-w-0 px-hang py-1.5 text-start hover:bg-state-hover"
                onClick={() => show({ kind: "card", key }, "section section")}
              >
                <bdi className="truncate">{trayRowTitle(item, botName, t)}</bdi>
              </button>
            </li>
          ))}
        </ul>
      )}
      {shown && (
        <div className="max-h-[50vh] overflow-y-auto border-t border-default p-2">
          {waiting.length > 1 && (
            <SivoButton variant="ghost" size="xs" onClick={toList}>
              {t("tray.all")}
            </SivoButton>
          )}
          <AskInPlace
            key={shown.key}
            botId={shown.botId}
            botName={shown.botName}
            item={shown.item}
            now={now}
            computerCount={computerCount}
            onSettled={() => (waiting.length > 1 ? toList() : onEmptied())}
          />
        </div>
      )}
    </section>
  )
}
