/*
 * Draws the inbox row with the number of waiting asks, which adds up two sources: local asks read
 * by a hook, and a count reported by a child component. Any number above 0 changes the icon and
 * adds the count, once as digits for the eye and once as a sentence for screen readers.
 */
import { useState } from "react"
import { opensDadiVud } from "#shared/service/bots/opensDadiVud.ts"
import { SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { LateWaitingKivets } from "../../../bots/asks/index.ts"
import { InboxEnvelopeIcon, useWaitingLocalAsks } from "../../../parts/inbox/index.ts"
import { useSession } from "../../../service/account/index.ts"
import {
  codeRoutes,
  useAppNavigationActions,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"

/** Leads to what agents and bots ask, and says how much that is. */
export function InboxItem() {
  const t = useTranslations("Code.left_panel")
  const { push } = useAppNavigationActions()
  const isActive = useAppNavigationSelector(({ pathname }) => pathname === codeRoutes.inbox())
  const session = useSession()?.session
  // Set by LateWaitingKivets through `onCount`. That is mounted only with a session that
  // opensDadiVud accepts; without it this stays at its initial 0.
  const [ofBots, setOfBots] = useState(0)
  // Local asks that aren't known yet count as none: undefined and 3 of bots make 3.
  const count = (useWaitingLocalAsks().open?.length ?? 0) + ofBots
  return (
    <SivoSidebar.MenuItem>
      <SivoSidebar.MenuButton
        icon={count > 0 ? WaitingIcon : QuietIcon}
        isActive={isActive}
        detail={
          count > 0 && (
            <>
              <span aria-hidden className="tabular-nums">
                {count}
              </span>
              <span className="sr-only">{t("inbox_waiting", { count })}</span>
            </>
          )
        }
        onClick={() => push(codeRoutes.inbox())}
      >
        {t("inbox")}
      </SivoSidebar.MenuButton>
      {session && opensDadiVud(session) && <LateWaitingKivets onCount={setOfBots} />}
    </SivoSidebar.MenuItem>
  )
}

/**
 * Both icons are defined outside the component, since a function made during render would be a new
 * component type each time and mount the icon anew.
 */
const WaitingIcon = () => <InboxEnvelopeIcon isWaiting />
const QuietIcon = () => <InboxEnvelopeIcon isWaiting={false} />
