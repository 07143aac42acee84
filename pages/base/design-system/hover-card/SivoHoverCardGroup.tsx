/*
 * Shares one popover among many triggers. The group creates a `HoverCards` store, hands it down by
 * context and draws the entry that the store currently holds; null means closed. Triggers draw
 * nothing of their own: they report pointer, focus and content changes to the store, each under
 * its own id. While a card is open, the group also passes every pointer move in the window to the
 * store, with the panel's box and side.
 */
import { Direction, Slot } from "radix-ui"
import {
  createContext,
  useEffect,
  useId,
  useRef,
  useState,
  useSyncExternalStore,
  type ReactElement,
  type ReactNode
} from "react"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { SivoPopover, SivoPopoverAnchor, SivoPopoverContent } from "../popover/SivoPopover.tsx"
import { ignoreScriptedFocus, isFocusMovedByKey } from "../tooltip/ignoreScriptedFocus.ts"
import { HoverCards } from "./HoverCards.ts"
import "./hover-card.css"

const HoverCardGroupContext = createContext<HoverCards | null>(null)

/**
 * Lets the `SivoHoverCardTrigger`s below share one card beside them. It slides from one to the next
 * and waits for a pointer that is on its way to it.
 */
export function SivoHoverCardGroup({ children }: { readonly children?: ReactNode }) {
  const [cards] = useState(() => new HoverCards())
  const card = useSyncExternalStore(cards.subscribe, cards.get)
  const panel = useRef<HTMLDivElement>(null)
  const textEnd = Direction.useDirection() === "rtl" ? "left" : "right"
  // The store keeps its identity for the group's lifetime, so this cleanup runs as the group
  // unmounts, not between renders.
  useEffect(() => () => cards.hide(), [cards])

  const isOpen = card !== null
  useEffect(() => {
    if (!isOpen) return undefined
    const follow = (event: PointerEvent) => {
      if (!panel.current) return
      // The popover writes the side it really took to `data-side`, which differs from `textEnd`
      // once it flips for lack of room.
      const { side = textEnd } = panel.current.dataset
      cards.follow(
        { x: event.clientX, y: event.clientY },
        panel.current.getBoundingClientRect(),
        side
      )
    }
    window.addEventListener("pointermove", follow)
    return () => window.removeEventListener("pointermove", follow)
  }, [cards, isOpen, textEnd])

  // Cancelling the focus events leaves focus on the trigger when the card opens or closes, and
  // keeps a focus move elsewhere from dismissing it.
  return (
    <HoverCardGroupContext value={cards}>
      {children}
      <SivoPopover open={isOpen} onOpenChange={() => cards.hide()}>
        {card && <SivoPopoverAnchor virtualRef={{ current: card.target.anchor }} />}
        <SivoPopoverContent
          ref={panel}
          role={undefined}
          side={textEnd}
          sideOffset={8}
          data-position={card?.position}
          onOpenAutoFocus={(event) => event.preventDefault()}
          onCloseAutoFocus={(event) => event.preventDefault()}
          onFocusOutside={(event) => event.preventDefault()}
          onPointerEnter={() => cards.keep()}
          onPointerLeave={() => cards.hideSoon()}
        >
          {card?.target.content}
        </SivoPopoverContent>
      </SivoPopover>
    </HoverCardGroupContext>
  )
}

export interface SivoHoverCardTriggerProps {
  /** What the card shows for this trigger. */
  readonly card: ReactNode
  /**
   * `Slot.Root` merges its handlers into this element, so it has to pass them on to a DOM node.
   */
  readonly children: ReactElement
}

/** Makes its only child a trigger of the group's card, for the pointer and for the keyboard. */
export function SivoHoverCardTrigger({ card, children }: SivoHoverCardTriggerProps) {
  const cards = useRequiredContext(
    HoverCardGroupContext,
    "SivoHoverCardTrigger must be used within a SivoHoverCardGroup"
  )
  const triggerId = useId()
  useEffect(ignoreScriptedFocus, [])
  useEffect(() => cards.refresh(triggerId, card), [cards, triggerId, card])
  // Apart from the refresh above, so that new content does not make the store forget the trigger.
  useEffect(() => () => cards.forget(triggerId), [cards, triggerId])
  const isPointedAt = useRef(false)
  const show = (anchor: Element) => cards.show({ triggerId, anchor, content: card })
  return (
    <Slot.Root
      // Not as it enters: a list that changes or scrolls below a resting pointer was not pointed at.
      onPointerMove={(event) => {
        // Only the first move of a visit shows the card; leaving resets the mark.
        if (event.pointerType === "touch" || isPointedAt.current) return
        isPointedAt.current = true
        show(event.currentTarget)
      }}
      onPointerLeave={(event) => {
        isPointedAt.current = false
        cards.leave(triggerId, { x: event.clientX, y: event.clientY })
      }}
      onPointerDown={() => cards.hide()}
      onFocus={(event) => isFocusMovedByKey() && show(event.currentTarget)}
      onBlur={() => cards.hideSoon()}
    >
      {children}
    </Slot.Root>
  )
}
