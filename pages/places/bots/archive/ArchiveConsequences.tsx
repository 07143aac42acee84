/*
 * Draws the list of what archiving a bot ends and what it keeps. The counts come in as props,
 * archiveConsequencesOf turns them and the translated copy into ordered lines, and this component
 * adds an icon and a colour to each. Three grey bars stand in while the counts load. When loading
 * is over and the counts are still null, a warning stands above the list, which then holds the
 * line on documents alone.
 */
import {
  cn,
  IconCalendarXmark,
  IconChatBubble,
  IconCircleMinus,
  IconCloud,
  IconFile,
  IconIdBadge,
  IconLaptop,
  SivoSkeleton,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { archiveConsequencesOf, type ConsequenceKind } from "./archiveConsequences.ts"
import { useArchiveBotCopy } from "./useArchiveBotCopy.ts"
import type { KnownCounts } from "./useArchiveCounts.ts"

/**
 * Typed as a full Record, so a new ConsequenceKind without an icon here fails to compile.
 */
const CONSEQUENCE_ICONS: Readonly<Record<ConsequenceKind, IconComponent>> = {
  routines: IconCalendarXmark,
  threads: IconCircleMinus,
  asks: IconChatBubble,
  setupCard: IconIdBadge,
  localSessions: IconLaptop,
  codeStays: IconCloud,
  documents: IconFile
}

/** These tell what is kept. */
const STAYS: ReadonlySet<ConsequenceKind> = new Set(["codeStays", "documents"])

/** What archiving a bot ends and keeps, line by line. */
export function ArchiveConsequences({ counts, isLoading }: KnownCounts) {
  const t = useTranslations("Bots.archive")
  // Computed before the loading branch returns, because useArchiveBotCopy is a hook and has to run
  // on every render.
  const lines = archiveConsequencesOf(counts, useArchiveBotCopy())
  if (isLoading) {
    return (
      <div role="status" aria-label={t("loading")} className="flex flex-col gap-2">
        <SivoSkeleton className="h-4 w-3/5" />
        <SivoSkeleton className="h-4 w-4/5" />
        <SivoSkeleton className="h-4 w-2/5" />
      </div>
    )
  }
  return (
    <>
      {!counts && <p className="text-warning">{t("unknown")}</p>}
      <ul className="flex flex-col gap-2">
        {lines.map(({ kind, text }) => {
          const Icon = CONSEQUENCE_ICONS[kind]
          const stays = STAYS.has(kind)
          return (
            <li key={kind} className={cn("flex gap-2", stays ? "text-subtle" : "text-default")}>
              <Icon
                size={16}
                aria-hidden
                className={cn("mt-px shrink-0", stays ? "text-success" : "text-subtle")}
              />
              {text}
            </li>
          )
        })}
      </ul>
    </>
  )
}
