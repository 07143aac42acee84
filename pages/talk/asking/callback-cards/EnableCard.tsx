/*
 * Lists the requested things as rows with buttons to enable or skip them. The first row that is
 * still open is the one the card's keys decide about, so the keys move down the list as the caller
 * updates the states. The card keeps no answers: it passes ids to the callbacks and draws what
 * comes back in requested. Trouble with sending or loading stands below the list.
 */
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { cn, IconCheck, SivoLoader, type IconComponent } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CommandButton } from "../CommandButton.tsx"
import { useIsArmed } from "../useIsArmed.ts"
import { CallbackCard } from "./CallbackCard.tsx"
import { CallbackTrouble } from "./CallbackTrouble.tsx"

/** Something that the assistant wants to have, such as a skill. */
export interface Requested {
  /**
   * Serves as the row's React key and comes back in onEnable and onSkip, so it has to be unique
   * within a card.
   */
  readonly id: string
  readonly name: string
  /** The card's title names it. */
  readonly isInTitle: boolean
  readonly description?: string | undefined
  /** "open": the user still has something to say. */
  readonly state: "open" | "enabled" | "skipped" | "unavailable" | "undecided"
  /** How it stands, in words. */
  readonly status?: string | undefined
  /** Something is under way. */
  readonly isBusy?: boolean
  /**
   * Shown as an alert whatever the state is, so a row can report a failure and still offer its
   * buttons.
   */
  readonly failure?: string | undefined
  /**
   * The text is what the button shows; the label is what a screen reader says instead.
   */
  readonly enable: { readonly text: string; readonly label: string }
  readonly skipLabel: string
}

export interface EnableCardProps {
  readonly title: string
  readonly icon: IconComponent
  /** Why the assistant wants them. */
  readonly reason: string
  /**
   * The order counts: rows are drawn in it, and the keys go to the first open one.
   */
  readonly requested: readonly Requested[]
  /** Without a connection the answer goes out by itself. */
  readonly trouble: { readonly text: string; readonly isOffline: boolean } | null
  readonly onEnable: (id: string) => void
  readonly onSkip: (id: string) => void
  /**
   * Offered only while there is trouble and a connection; offline, the card shows the text without
   * a button.
   */
  readonly onTryAgain: () => void
}

/** Asks for one thing after the other whether the assistant may have it. */
export function EnableCard({
  title,
  icon: Icon,
  reason,
  requested,
  trouble,
  onTryAgain,
  ...actions
}: EnableCardProps) {
  const t = useTranslations("Chat.callback_cards")
  // With the states enabled, open, open, this is the second row. Once nothing is open it is
  // undefined, and no row has the keys.
  const next = requested.find(({ state }) => state === "open")
  // Until this is true the rows get no callbacks at all, and a press on any of their buttons does
  // nothing.
  const isArmed = useIsArmed("enable")
  // Enter that is pressed twice means one of them.
  const isNextArmed = useIsArmed(next?.id ?? "")
  return (
    <CallbackCard
      kind="permission"
      title={title}
      aside={<Icon size={16} aria-hidden className="mt-0.5 shrink-0" />}
    >
      {reason && <p className="wrap-anywhere">{reason}</p>}
      <ul className="-mb-1 grid divide-y divide-default">
        {requested.map((one) => (
          <RequestedRow
            key={one.id}
            {...one}
            isOnly={requested.length === 1}
            hasKeys={one === next && isNextArmed}
            {...(isArmed && actions)}
          />
        ))}
      </ul>
      {trouble && (
        <CallbackTrouble
          text={trouble.text}
          action={trouble.isOffline ? undefined : { label: t("try_again"), onClick: onTryAgain }}
        />
      )}
    </CallbackCard>
  )
}

/**
 * Both callbacks are optional because the card withholds them until it is armed; the row therefore
 * calls them with "?.".
 */
interface RequestedRowProps
  extends Requested, Partial<Pick<EnableCardProps, "onEnable" | "onSkip">> {
  readonly isOnly: boolean
  /** The card's keys decide about it. */
  readonly hasKeys: boolean
}

function RequestedRow({
  id,
  name,
  isInTitle,
  description,
  state,
  status,
  isBusy = false,
  failure,
  enable,
  skipLabel,
  isOnly,
  hasKeys,
  onEnable,
  onSkip
}: RequestedRowProps) {
  const t = useTranslations("Chat.callback_cards")
  // Only a single request that isn't busy gets the primary look. Two open rows are both secondary,
  // so that neither stands out, and a skipped one is a ghost button that can still enable it.
  const variant = state === "skipped" ? "ghost" : isOnly && !isBusy ? "primary" : "secondary"
  return (
    <li
      className={cn(
        "flex gap-x-4 gap-y-2.5 py-2.5 first:pt-0",
        // As on the other cards, the buttons of a single question stand below it.
        isOnly ? "flex-col" : "flex-wrap items-center"
      )}
    >
      <div className={cn("min-w-0 empty:hidden", !isOnly && "flex-1 basis-60")}>
        {!isInTitle && <p className="font-medium wrap-anywhere">{name}</p>}
        {description && <p className="wrap-anywhere text-muted">{description}</p>}
        {failure && (
          <p role="alert" className="text-danger">
            {failure}
          </p>
        )}
      </div>
      <div className="flex min-h-7 flex-wrap items-center gap-2">
        {status && (
          <span className="flex items-center gap-1.5 text-muted">
            {isBusy && <SivoLoader size="sm" aria-hidden />}
            {state === "enabled" && <IconCheck size={16} aria-hidden className="text-success" />}
            {status}
          </span>
        )}
        {(state === "open" || state === "skipped") && (
          <CommandButton
            command={hasKeys ? boundedCommands.approve : undefined}
            variant={variant}
            aria-label={enable.label}
            onClick={() => onEnable?.(id)}
          >
            {enable.text}
          </CommandButton>
        )}
        {(state === "open" || state === "unavailable") && (
          <CommandButton
            command={hasKeys ? boundedCommands.decline : undefined}
            variant="ghost"
            aria-label={skipLabel}
            onClick={() => onSkip?.(id)}
          >
            {t("skip")}
          </CommandButton>
        )}
      </div>
    </li>
  )
}
