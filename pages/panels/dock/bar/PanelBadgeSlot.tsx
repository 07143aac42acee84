/*
 * Draws the small coloured mark on a panel's icon, with or without a fade between kinds. The dock
 * bar uses the animated form, which remembers the previous kind until its fade has ended. Menu
 * entries use the plain one, which just follows the current kind.
 */
import { useState, type ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"
import type { PanelBadge } from "../dock/PanelContribution.ts"

type BadgeKind = PanelBadge["kind"]

/**
 * The Record type demands a colour for each kind, so a new kind without one fails the type check.
 */
const colours: Readonly<Record<BadgeKind, string>> = {
  failure: "bg-(--text-danger)",
  waiting: "bg-(--text-basic-yellow)",
  running: "bg-(--text-brand)"
}

export interface PanelBadgeSlotProps {
  readonly kind?: BadgeKind | undefined
  readonly isAnimated: boolean
}

/** The mark at the corner of an icon. What it means is said in the button's name. */
export function PanelBadgeSlot({ kind, isAnimated }: PanelBadgeSlotProps) {
  return (
    <span
      aria-hidden
      className="pointer-events-none absolute -end-0.75 -bottom-0.75 grid size-3 place-items-center"
    >
      {isAnimated ? <DockBadge kind={kind} /> : kind && <BadgeMark kind={kind} />}
    </span>
  )
}

/** Lets the old mark fade while the new one comes. */
function DockBadge({ kind }: { readonly kind: BadgeKind | undefined }) {
  const [shown, setShown] = useState(kind)
  const [leaving, setLeaving] = useState<BadgeKind | undefined>(undefined)
  // Compares during render, so React renders again with both values before anything is painted.
  // From failure to running, shown becomes running and leaving becomes failure. From no mark to
  // waiting, leaving is undefined and nothing fades out. Setting shown is what ends the
  // repetition.
  if (shown !== kind) {
    setShown(kind)
    setLeaving(shown)
  }
  return (
    <>
      {leaving && (
        <BadgeMark
          key={`${leaving} leaves`}
          kind={leaving}
          className="animate-fade-out motion-reduce:hidden"
          onAnimationEnd={() => setLeaving(undefined)}
        />
      )}
      {kind && <BadgeMark key={kind} kind={kind} className="animate-fade-in" />}
    </>
  )
}

interface BadgeMarkProps {
  readonly kind: BadgeKind
  readonly className?: string
  /**
   * DockBadge uses this to drop the old mark once it has faded. With reduced motion the old mark
   * is hidden at once instead.
   */
  readonly onAnimationEnd?: () => void
}

/**
 * Both marks are put in the same grid cell, so the old and the new one lie on top of each other
 * and don't push each other aside.
 */
function BadgeMark({ kind, className, onAnimationEnd }: BadgeMarkProps) {
  return (
    <span
      onAnimationEnd={onAnimationEnd}
      className={cn(
        "col-start-1 row-start-1 size-1.75 rounded-full ring-2 ring-(--panel-badge-ring)",
        colours[kind],
        className
      )}
    />
  )
}

export interface PanelMenuIconProps {
  readonly icon: ReactNode
  readonly badge?: PanelBadge | undefined
}

/** The icon of an entry in a menu, with its mark. */
export function PanelMenuIcon({ icon, badge }: PanelMenuIconProps) {
  return (
    <span className="relative grid size-4 shrink-0 place-items-center [--panel-badge-ring:var(--bg-card)] [&>svg]:size-4">
      {icon}
      <PanelBadgeSlot kind={badge?.kind} isAnimated={false} />
    </span>
  )
}
