/*
 * Draws the submenu of a pull request: its automations as checkboxes, then a way to open it at its
 * provider and one to dismiss it. The state of the automations and the functions that change it
 * come from the caller. An automation is either available, perhaps with a note, or unavailable
 * with a reason, and that decides whether its item can be pressed and what stands below its name.
 */
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import {
  SivoDropdownMenuCheckboxItem,
  SivoDropdownMenuItem,
  SivoDropdownMenuLabel,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuSubTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { openExternalUrl } from "../../../service/navigation/index.ts"
import type { Automation } from "./automations.ts"
import { useSubmenuOpenedOnPress } from "./useSubmenuOpenedOnPress.ts"

/**
 * The menu shows them in this order. Each name is also part of two translation keys, for its label
 * and its description, so a new one needs both texts.
 */
export const AUTOMATION_NAMES = ["auto_fix", "auto_merge", "archive_on_merge"] as const
export type AutomationName = (typeof AUTOMATION_NAMES)[number]
/**
 * Each name must be present, but an undefined value leaves its item out of the menu.
 */
export type Automations = Readonly<Record<AutomationName, Automation | undefined>>

export interface PullRequestMenuProps extends Pick<SessionArtifact, "provider" | "externalUrl"> {
  readonly title: string
  readonly automations: Automations
  /** Takes it out of the list. */
  readonly dismiss: () => void
}

/** At the end of a pull request's row: what goes on with it by itself. */
export function PullRequestMenu({
  title,
  provider,
  externalUrl,
  automations,
  dismiss
}: PullRequestMenuProps) {
  const t = useTranslations("Code.session.artifacts.pull_request")
  const { submenuProps, triggerProps } = useSubmenuOpenedOnPress(() => {
    for (const name of AUTOMATION_NAMES) {
      // Only an available automation is asked for a note, and one without a note, or with a note
      // that cannot be dismissed, is passed over.
      const automation = automations[name]
      // What was read need not be said again.
      if (automation?.status === "available") automation.note?.dismiss?.()
    }
  })
  return (
    <SivoDropdownMenuSub {...submenuProps}>
      <SivoDropdownMenuSubTrigger {...triggerProps} aria-label={t("menu", { title })} />
      <SivoDropdownMenuSubContent className="max-w-80">
        <SivoDropdownMenuLabel className="truncate">{title}</SivoDropdownMenuLabel>
        {AUTOMATION_NAMES.map((name) => {
          const automation = automations[name]
          return automation && <AutomationItem key={name} name={name} automation={automation} />
        })}
        <SivoDropdownMenuSeparator />
        <SivoDropdownMenuItem onSelect={() => openExternalUrl(externalUrl)}>
          {t(`open_at.${provider}`)}
        </SivoDropdownMenuItem>
        <SivoDropdownMenuItem onSelect={dismiss}>{t("dismiss")}</SivoDropdownMenuItem>
      </SivoDropdownMenuSubContent>
    </SivoDropdownMenuSub>
  )
}

interface AutomationItemProps {
  readonly name: AutomationName
  readonly automation: Automation
}

function AutomationItem({ name, automation }: AutomationItemProps) {
  const t = useTranslations("Code.session.artifacts.pull_request.automations")
  const isAvailable = automation.status === "available"
  // For an unavailable automation, or one without a note, the empty object leaves both values
  // undefined, so nothing is marked as a warning.
  const { text, needsAttention } = (isAvailable && automation.note) || {}
  // The reason takes the place of the note while the automation is unavailable. The general
  // description appears only when neither gives a text.
  const note = isAvailable ? text : automation.reason
  return (
    <SivoDropdownMenuCheckboxItem
      checked={automation.isOn}
      disabled={!isAvailable || automation.isPending}
      description={
        <span className={needsAttention ? "text-warning" : undefined}>
          {note ?? t(`descriptions.${name}`)}
        </span>
      }
      // The menu stays, to show what became of it.
      onSelect={(event) => event.preventDefault()}
      onCheckedChange={(isOn) => isAvailable && automation.setEnabled(isOn)}
    >
      {t(`names.${name}`)}
    </SivoDropdownMenuCheckboxItem>
  )
}
