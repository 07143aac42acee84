/*
 * Shows a document's versions in a dropdown and hands the chosen one to the caller. The menu holds
 * its own open state and passes the document's path to the list, which queries the versions and
 * renders one of four things: a loading text, a failure with a retry, a note that there is nothing
 * earlier, or the versions. The order of the answer matters, because the first version is treated
 * as the current one. A choice travels from the item through the list to the caller's callback;
 * nothing is applied here.
 */
import { useQuery } from "@tanstack/react-query"
import { useState, type ReactNode } from "react"
import type { KnowledgeDocument, KnowledgeVersion } from "#shared/service/knowledgeBase.ts"
import {
  cn,
  IconHistory,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuLabel,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

export interface KnowledgeVersionHistoryMenuProps {
  readonly document: KnowledgeDocument
  /**
   * Receives the whole version, not just its id. The entry for the current version is disabled.
   */
  readonly onSelect: (version: KnowledgeVersion) => void
}

/** Who has changed the document when, and by how much. */
export function KnowledgeVersionHistoryMenu({
  document,
  onSelect
}: KnowledgeVersionHistoryMenuProps) {
  const t = useTranslations("Knowledge.versions")
  const [isOpen, setIsOpen] = useState(false)
  return (
    <SivoDropdownMenu open={isOpen} onOpenChange={setIsOpen}>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          size="sm"
          mode="icon-only"
          icon={IconHistory}
          aria-label={t("title")}
        />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end" className="max-h-100 w-80 overflow-y-auto">
        <SivoDropdownMenuLabel>{t("title")}</SivoDropdownMenuLabel>
        <Versions path={document.target.path} onSelect={onSelect} />
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

interface VersionsProps {
  readonly path: string
  readonly onSelect: (version: KnowledgeVersion) => void
}

function Versions({ path, onSelect }: VersionsProps) {
  const t = useTranslations("Knowledge.versions")
  // An answer younger than one second is reused when the list mounts again; an older one is shown
  // while it is fetched anew. The client is passed explicitly, so the query doesn't depend on a
  // provider above it.
  const { data, isError, isFetching, refetch } = useQuery(
    procedureUtils.knowledgeBase.listVersions.queryOptions({ path }, { staleTime: 1000 }),
    queryClient
  )
  // Data is tested before the error, so a failed refetch leaves a list that has already loaded in
  // place.
  if (!data) {
    // A retry after a failure counts as loading too, so the error text gives way while the new
    // attempt runs.
    if (!isError || isFetching) {
      return <KnowledgeVersionHistoryMenuMessage>{t("loading")}</KnowledgeVersionHistoryMenuMessage>
    }
    return (
      <>
        <KnowledgeVersionHistoryMenuMessage variant="danger">
          {t("load_failed")}
        </KnowledgeVersionHistoryMenuMessage>
        <SivoDropdownMenuItem
          onSelect={(event) => {
            // Cancels what choosing an item does by default, leaving the retry as the effect of
            // this choice.
            event.preventDefault()
            void refetch()
          }}
        >
          {t("try_again")}
        </SivoDropdownMenuItem>
      </>
    )
  }
  // The first version is the current one, so it doesn't count as history. With one version, or
  // none, `earlier` is empty and the note appears.
  const [, ...earlier] = data.versions
  if (earlier.length === 0) {
    return <KnowledgeVersionHistoryMenuMessage>{t("none")}</KnowledgeVersionHistoryMenuMessage>
  }
  // Maps the full list rather than `earlier`: with three versions all three appear, and the one at
  // index 0 is marked as current.
  return data.versions.map((version, index) => (
    <VersionItem
      key={version.id}
      version={version}
      isCurrent={index === 0}
      onSelect={() => onSelect(version)}
    />
  ))
}

interface VersionItemProps {
  readonly version: KnowledgeVersion
  readonly isCurrent: boolean
  readonly onSelect: () => void
}

function VersionItem({ version, isCurrent, onSelect }: VersionItemProps) {
  const t = useTranslations("Knowledge.versions")
  const format = useFormatter()
  const { createdAt, author, added, removed } = version
  return (
    <SivoDropdownMenuItem
      disabled={isCurrent}
      onSelect={onSelect}
      description={isCurrent ? t("current_by", { name: author.name }) : author.name}
    >
      <span className="flex items-baseline gap-1.5">
        <span className="flex-1">
          {format.dateTime(createdAt, { dateStyle: "medium", timeStyle: "short" })}
        </span>
        <KnowledgeVersionLineStatBadge kind="added" value={added} />
        <KnowledgeVersionLineStatBadge kind="removed" value={removed} />
      </span>
    </SivoDropdownMenuItem>
  )
}

interface KnowledgeVersionLineStatBadgeProps {
  readonly kind: "added" | "removed"
  readonly value: number
}

/**
 * A count of zero yields `false`, which React renders as nothing: 12 added and 0 removed shows
 * just "+12". The fixed direction keeps the sign in front of the number in right-to-left
 * languages.
 */
const KnowledgeVersionLineStatBadge = ({ kind, value }: KnowledgeVersionLineStatBadgeProps) =>
  value > 0 && (
    <span
      dir="ltr"
      className={cn("text-ui-xs tabular-nums", kind === "added" ? "text-success" : "text-danger")}
    >
      {kind === "added" ? "+" : "-"}
      {value}
    </span>
  )

interface KnowledgeVersionHistoryMenuMessageProps {
  readonly variant?: "muted" | "danger"
  readonly children: ReactNode
}

const KnowledgeVersionHistoryMenuMessage = ({
  variant = "muted",
  children
}: KnowledgeVersionHistoryMenuMessageProps) => (
  <p
    role="status"
    className={cn("px-2.5 py-1.5 text-ui-sm", variant === "muted" ? "text-muted" : "text-danger")}
  >
    {children}
  </p>
)
