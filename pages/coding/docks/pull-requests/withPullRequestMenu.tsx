/*
 * Gives a dock row its pull request menu and, when an automation is on or needs attention, small
 * icons behind the row's detail. The item is copied rather than changed: control is replaced, and
 * detail is wrapped just when isShownOnRow holds for one of the names. PullRequestRowDetail asks
 * the same predicate again per icon, so a wrapped detail has at least one.
 */
import type { ReactNode } from "react"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import {
  cn,
  IconBoxArchive,
  IconMerge2,
  IconWrench,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { PanelDockMenuItem } from "../../../panels/dock/index.ts"
import type { Automation } from "./automations.ts"
import {
  AUTOMATION_NAMES,
  PullRequestMenu,
  type AutomationName,
  type Automations
} from "./PullRequestMenu.tsx"

/** The row of something that came of a session, as that of a pull request. */
export const withPullRequestMenu = (
  item: PanelDockMenuItem,
  { provider, externalUrl }: Pick<SessionArtifact, "provider" | "externalUrl">,
  automations: Automations,
  dismiss: () => void
): PanelDockMenuItem => ({
  ...item,
  ...(AUTOMATION_NAMES.some((name) => isShownOnRow(automations[name])) && {
    detail: <PullRequestRowDetail automations={automations}>{item.detail}</PullRequestRowDetail>
  }),
  control: (
    <PullRequestMenu title={item.title} {...{ provider, externalUrl, automations, dismiss }} />
  )
})

/**
 * Comparing with true turns a missing automation, another status or a missing note into false.
 */
const needsAttention = (automation: Automation | undefined): boolean =>
  automation?.status === "available" && automation.note?.needsAttention === true

/**
 * One that is off still gets its icon while its note needs attention.
 */
const isShownOnRow = (automation: Automation | undefined): boolean =>
  automation?.isOn === true || needsAttention(automation)

/**
 * The Record type makes the compiler ask for an icon as soon as AutomationName gains a member.
 */
const icons: Readonly<Record<AutomationName, IconComponent>> = {
  auto_fix: IconWrench,
  auto_merge: IconMerge2,
  archive_on_merge: IconBoxArchive
}

interface PullRequestRowDetailProps {
  readonly automations: Automations
  readonly children: ReactNode
}

/** Also tells what goes on by itself, and what has come to a halt. */
function PullRequestRowDetail({ automations, children }: PullRequestRowDetailProps) {
  const t = useTranslations("Code.session.artifacts.pull_request.automations")
  return (
    <span className="flex items-center gap-1.5">
      <span className="truncate">{children}</span>
      {AUTOMATION_NAMES.map((name) => {
        const automation = automations[name]
        if (!isShownOnRow(automation)) return null
        const Icon = icons[name]
        const isUrgent = needsAttention(automation)
        const note = automation?.status === "available" ? automation.note?.text : undefined
        // A note that isn't urgent stays out of the tooltip. An urgent one whose text is missing
        // or empty falls back to the general words, so the icon keeps a label.
        const tooltip = (isUrgent && note) || t(`on.${name}`)
        return (
          <SivoTooltip key={name}>
            <SivoTooltipTrigger asChild>
              <Icon
                size={12}
                role="img"
                aria-label={tooltip}
                className={cn("shrink-0", isUrgent ? "text-warning" : "text-muted")}
              />
            </SivoTooltipTrigger>
            <SivoTooltipContent>{tooltip}</SivoTooltipContent>
          </SivoTooltip>
        )
      })}
    </span>
  )
}
