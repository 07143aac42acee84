/*
 * Draws the inbox button with the number of waiting asks and a popover that previews them. There
 * are two forms: one counts what bots ask, the other adds the asks of local agents. Both set the
 * provider outside and read their count below it, then share one button that owns the open state.
 * That button hands its content a function to close the popover, to be called when the content
 * leads to another page.
 */
import { useState, type ReactNode } from "react"
import {
  SivoButton,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { InboxEnvelopeIcon, useWaitingLocalAsks } from "../../../parts/inbox/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { DadiVudProvider, useListedKivets } from "../../procedures/index.ts"
import { usePrefetchAllInbox } from "../inbox/useAllInbox.ts"
import { waitingOfKivets } from "../waiting/waitingOfKivets.ts"
import { BotsInQuickInbox, BotsAndSessionsInQuickInbox } from "./QuickInbox.tsx"

/** For bar and sidebar: how much bots ask, and a look at it without leaving the page. */
export const OskaInboxButton = () => (
  <DadiVudProvider>
    <BotsButton />
  </DadiVudProvider>
)

/** The same, with what agents on this machine ask. */
export const KivetsInboxButtonWithLocalAsks = () => (
  <DadiVudProvider>
    <BotsAndSessionsButton />
  </DadiVudProvider>
)

/**
 * The hook is called while the props are made, so it belongs to `BotsButton` and must run at each
 * render.
 */
const BotsButton = () => (
  <InboxButton count={useWaitingOfKivets()}>
    {(onGone) => <BotsInQuickInbox onGone={onGone} />}
  </InboxButton>
)

function BotsAndSessionsButton() {
  const { accountScope, open } = useWaitingLocalAsks()
  // Local asks that aren't known yet count as none: 2 from bots and an undefined `open` give 2.
  const count = useWaitingOfKivets() + (open?.length ?? 0)
  // The account is the key, so another account gets a fresh preview and no state of the one
  // before.
  return (
    <InboxButton count={count}>
      {(onGone) => <BotsAndSessionsInQuickInbox key={accountScope} onGone={onGone} />}
    </InboxButton>
  )
}

/**
 * Zero until the list has loaded, so the button starts out with the quiet icon.
 */
const useWaitingOfKivets = (): number => useListedKivets({ select: waitingOfKivets }).data ?? 0

interface InboxButtonProps {
  readonly count: number
  /** Call `onGone` when it has led elsewhere. */
  readonly children: (onGone: () => void) => ReactNode
}

function InboxButton({ count, children }: InboxButtonProps) {
  const t = useTranslations("Bots.inbox.button")
  const { push } = useAppNavigationActions()
  // Called on pointer and on keyboard focus, so that the whole inbox is under way before somebody
  // opens it.
  const prefetch = usePrefetchAllInbox()
  // The popover is controlled, so that its content can close it and not just the user.
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  return (
    <SivoPopover open={isOpen} onOpenChange={setOpen}>
      <SivoPopoverTrigger asChild>
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={count > 0 ? WaitingIcon : QuietIcon}
          aria-label={t("label", { count })}
          onPointerEnter={prefetch}
          onFocus={prefetch}
        />
      </SivoPopoverTrigger>
      <SivoPopoverContent aria-label={t("title")} className="grid w-96 gap-2 px-1 pt-0">
        {children(close)}
        <SivoButton
          variant="ghost"
          className="mx-2"
          onClick={() => {
            // Navigation doesn't close the popover by itself: the button may well stay on the
            // page, and its state with it.
            close()
            push(codeRoutes.inbox())
          }}
        >
          {t("open")}
        </SivoButton>
      </SivoPopoverContent>
    </SivoPopover>
  )
}

/**
 * The button takes a component as its icon. These two stand outside it, since one made during a
 * render would be a new type and mount again each time.
 */
const WaitingIcon = () => <InboxEnvelopeIcon isWaiting />
const QuietIcon = () => <InboxEnvelopeIcon isWaiting={false} />
