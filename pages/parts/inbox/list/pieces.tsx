/*
 * Small pieces without state from which inbox lists and cards are put together: icons and faces, a
 * line for a fact, a button and a box for a message. What varies comes in by props, and the two
 * illustrations for empty places share one frame.
 */
import type { ReactNode } from "react"
import {
  cn,
  IconEnvelope,
  IconFileCode,
  SivoButton,
  type IconComponent
} from "../../../base/design-system/index.ts"
import type { FaceLook } from "../model/InboxEntry.ts"

/** Carries a dot as long as something waits. */
export const InboxEnvelopeIcon = ({ isWaiting }: { readonly isWaiting: boolean }) => (
  <span className="relative block size-4">
    <IconEnvelope size={16} aria-hidden />
    {isWaiting && (
      <span
        data-testid="inbox-waiting-dot"
        className="absolute -end-0.5 -top-0.5 size-1.75 rounded-full bg-basic-yellow-strong"
      />
    )}
  </span>
)

interface IllustrationProps {
  readonly icon: IconComponent
}

/**
 * Renamed to a capital letter because JSX takes a lower-case tag for an HTML element.
 */
const Illustration = ({ icon: Icon }: IllustrationProps) => (
  <span aria-hidden className="grid size-16 place-items-center rounded-card-md bg-muted text-muted">
    <Icon size={24} />
  </span>
)

/** Stands where nothing is listed. */
export const DefaultEmptyIllustration = () => <Illustration icon={IconEnvelope} />

/** The same for an inbox of code alone. */
export const EmptyFace = () => (
  <div className="opacity-70">
    <Illustration icon={IconFileCode} />
  </div>
)

/** Of a session on this machine. */
export const LocalAskFace = ({ size, isAsleep }: FaceLook) => (
  <span
    className={cn(
      "grid place-items-center rounded-control bg-muted text-muted",
      size === "row" ? "size-8" : "size-6",
      isAsleep && "opacity-70"
    )}
  >
    <IconFileCode size={size === "row" ? 16 : 14} />
  </span>
)

/**
 * The face is hidden from screen readers, so the children have to say all that matters.
 */
export interface FactProps {
  readonly face: ReactNode
  readonly children: ReactNode
}

/**
 * The line may shrink below the width of its text, which lets the text be cut with an ellipsis.
 * Its direction follows its own letters, not the language of the page.
 */
export const Fact = ({ face, children }: FactProps) => (
  <p className="flex min-w-0 items-center gap-2 text-ui-sm text-muted">
    <span aria-hidden className="flex shrink-0">
      {face}
    </span>
    <span dir="auto" className="truncate">
      {children}
    </span>
  </p>
)

export interface OpenOriginButtonProps {
  readonly label: string
  readonly onClick: () => void
}

/** Below a card: leads to where it comes from. */
export const OpenOriginButton = ({ label, onClick }: OpenOriginButtonProps) => (
  <SivoButton variant="ghost" size="xs" className="w-full" onClick={onClick}>
    {label}
  </SivoButton>
)

export interface NotificationPartProps {
  readonly className?: string
  readonly children: ReactNode
}

/**
 * Breaks even a long word without spaces, such as a path, so that it can't push its parent wider.
 */
export const NotificationMessage = ({ className, children }: NotificationPartProps) => (
  <div className={cn("min-w-0 text-ui-xs wrap-anywhere text-muted", className)}>{children}</div>
)
