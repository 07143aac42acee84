import { useEffect, useRef } from "react"
import { IconArrowLeft, isFocusLost, SivoButton } from "../../../base/design-system/index.ts"
import { Fact, OpenOriginButton } from "../list/pieces.tsx"
import type { CardAction, InboxShellEntry, InboxSource } from "../model/InboxEntry.ts"
import { isNew } from "../model/placingOf.ts"
import { useInboxShellCopy } from "./inboxCopy.ts"

export interface ChosenCardProps {
  readonly entry: InboxShellEntry
  readonly source: InboxSource
  readonly onActed: (action: CardAction) => void
  /** To the list, where there is room for one of the two only. */
  readonly onBack: () => void
}

/** The chosen entry as its source draws it, between where it comes from and the way there. */
export function ChosenCard({ entry, source, onActed, onBack }: ChosenCardProps) {
  const copy = useInboxShellCopy()
  const { placing, ownerName, where, openLabel } = entry
  const origin = [ownerName, where].filter(Boolean).join(" · ")
  const isSettled = placing.kind === "settled"
  const section = useRef<HTMLElement>(null)
  const wasSettled = useRef(isSettled)
  useEffect(() => {
    // Answered elsewhere, it goes away under the hands of whoever writes there.
    if (isSettled && !wasSettled.current && isFocusLost()) section.current?.focus()
    wasSettled.current = isSettled
  }, [isSettled])
  return (
    <section
      ref={section}
      tabIndex={-1}
      aria-label={origin}
      className="grid grid-cols-1 gap-3 outline-none"
    >
      <div className="flex min-h-7 items-center gap-2 px-hang">
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconArrowLeft}
          aria-label={copy.back}
          className="-ms-2.25 @min-[55rem]/inbox:hidden"
          onClick={onBack}
        />
        <Fact face={source.renderFace(entry, { size: "card", isAsleep: !isNew(placing) })}>
          {origin}
        </Fact>
      </div>
      {isSettled ? source.renderRecord(entry) : source.renderCard(entry, onActed)}
      {openLabel !== undefined && (
        <OpenOriginButton label={openLabel} onClick={() => source.open(entry)} />
      )}
    </section>
  )
}

/** Cards that take keys are sections of their own. */
export function focusCard(column: HTMLElement | null): void {
  const card =
    column?.querySelector<HTMLElement>("section section") ?? column?.querySelector("section")
  card?.focus({ preventScroll: true })
}
