import { useImperativeHandle, useRef, useState, type KeyboardEvent, type Ref } from "react"
import { flushSync } from "react-dom"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useInbox } from "../inbox/useInbox.ts"
import { trayRowTitle } from "../words/itemText.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import type { AskClaims } from "./AskClaims.ts"
import { doneAsksIn, trayAsksIn, type TrayAsk } from "./trayAsks.ts"
import type { TrayBodyProps } from "./TrayBody.tsx"
import { TRAY_FOLDED, TRAY_LIST, type TrayView } from "./TrayView.ts"

export interface AskTrayHandle {
  /** From the composer. False when nothing waits. */
  readonly enter: () => boolean
}

export interface AskTrayProps {
  readonly ref?: Ref<AskTrayHandle>
  readonly asks: readonly TrayAsk[]
  readonly view: TrayView
  readonly onView: (view: TrayView) => void
  /** Milliseconds since the epoch. */
  readonly now: number
  readonly computerCount: number
  readonly claims: AskClaims | null
  /** There is nothing left to do here. */
  readonly onLeave: () => void
}

/** What a tray shows, and the ways through it. The focus goes along, as if its user had moved it. */
export function useTray({ ref, asks, view, onView, now, onLeave, ...props }: AskTrayProps) {
  const t = useAskTexts()
  const { writes } = useInbox(now)
  /** Holds rows and cards, and has the focus until a card is there that takes it. */
  const content = useRef<HTMLElement>(null)
  const header = useRef<HTMLButtonElement>(null)
  const waiting = trayAsksIn({ asks, writes }, now, view.kind === "card" ? view.askId : null)
  const shown = view.kind === "card" ? waiting.find(({ key }) => key === view.askId) : undefined

  const show = (next: TrayView, selector: string): void => {
    flushSync(() => onView(next))
    const target = content.current?.querySelector<HTMLElement>(selector)
    const place = next.kind === "card" ? (target ?? content.current) : target
    if (place) place.focus({ focusVisible: true })
    else onLeave()
  }
  const showList = (): void => show(TRAY_LIST, TRAY_ROW)
  const showAsk = ({ key }: TrayAsk): void => show({ kind: "card", askId: key }, TRAY_CARD)
  const fold = (): void => {
    flushSync(() => onView(TRAY_FOLDED))
    header.current?.focus({ focusVisible: true })
  }
  const enter = useSivoStableCallback((): boolean => {
    if (waiting.length === 0) return false
    if (waiting.length === 1) showAsk(waiting[0]!)
    else showList()
    return true
  })
  useImperativeHandle(ref, () => ({ enter }), [enter])
  const goOn = useSivoStableCallback((settled: TrayAsk): void => {
    const { activeElement } = document
    // Whoever has gone elsewhere meanwhile stays there.
    const isHere = activeElement === document.body || content.current?.contains(activeElement)
    const at = waiting.findIndex(({ key }) => key === settled.key)
    const left = waiting.filter(({ key }) => key !== settled.key)
    const next = left[Math.max(at, 0)] ?? left[0]
    if (!isHere) onView(next ? TRAY_LIST : TRAY_FOLDED)
    else if (next) showAsk(next)
    else {
      onView(TRAY_FOLDED)
      onLeave()
    }
  })
  const isOpen = view.kind !== "folded"
  const done = doneAsksIn({ asks, writes }, now)
  const [isDoneOpen, setIsDoneOpen] = useState(false)
  const body: TrayBodyProps = {
    ...props,
    waiting,
    done,
    shown,
    now,
    isDoneOpen,
    onToggleDone: () => setIsDoneOpen(!isDoneOpen),
    onOpen: showAsk,
    onList: showList,
    onSettled: goOn
  }
  const [first] = waiting
  return {
    content,
    header,
    isOpen,
    /** Null when nothing waits. */
    title: first
      ? waiting.length === 1
        ? trayRowTitle(first.item, first.botName, t)
        : t("tray.waiting", { count: waiting.length })
      : null,
    body,
    toggle: () => (isOpen ? fold() : enter()),
    /** From a card to the list, from there to the line. What was answered folds first. */
    stepOut: (event: Pick<KeyboardEvent, "key" | "defaultPrevented" | "preventDefault">): void => {
      if (event.defaultPrevented || event.key !== "Escape" || !isOpen) return
      event.preventDefault()
      if (!shown && isDoneOpen && done.length > 0) setIsDoneOpen(false)
      else if (shown && waiting.length > 1) showList()
      else fold()
    }
  }
}

const TRAY_ROW = "li button"
const TRAY_CARD = "section"
