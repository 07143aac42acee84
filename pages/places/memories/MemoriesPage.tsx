/*
 * Shows the user's memories and the storage they take, and lets the user add, correct and delete
 * them. The page itself holds only which memory is being edited: the add button and the table set
 * it, and the dialog appears as long as it is set. Alert, storage and list each run their own
 * query, so a slow or failed one doesn't hold up the others.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import type { Memory } from "#shared/service/memories.ts"
import {
  IconNotebookBookmark,
  IconPlus,
  LoadFailure,
  PageLayout,
  SivoAlert,
  SivoButton,
  SivoEmptyStateCard,
  SivoLoaderCentered
} from "../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../base/i18n/index.ts"
import { useSivoRunKeybinding } from "../../base/keybindings/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { deleteMemories } from "./memoryChanges.ts"
import { memoriesFeatureRead, memoriesMetricsRead, memoriesRead } from "./reads.ts"
import { Content, Group, Subtitle, Title } from "./sections.tsx"
import { Storage } from "./storage/Storage.tsx"
import { MemoriesTable } from "./table/MemoriesTable.tsx"
import { UpdateMemoryDialog } from "./UpdateMemoryDialog.tsx"

/** In milliseconds. A chat may have added to the memories since the page was last shown. */
const staleTime = 1000

/** What the assistant keeps about the user, who corrects it here. */
export function MemoriesPage() {
  const t = useTranslations("Memories")
  const { data: feature } = useQuery(memoriesFeatureRead(procedureUtils), queryClient)
  /** What the dialog is about; undefined while it is closed. */
  const [edited, setEdited] = useState<Memory | null>()
  // Only a clear false makes the page unavailable. While the answer is on its way or has failed,
  // feature is undefined and the page is drawn as usual.
  const isAvailable = feature?.isEnabled !== false
  // Null means a new memory, so the dialog's condition has to compare with undefined: a plain
  // truth check would leave the add button without effect. Closing unmounts the dialog, so what
  // was typed is gone at the next opening.
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconNotebookBookmark}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        {isAvailable && (
          <PageLayout.Header.MainActions>
            <SivoButton icon={IconPlus} onClick={() => setEdited(null)}>
              {t("add")}
            </SivoButton>
          </PageLayout.Header.MainActions>
        )}
      </PageLayout.Header>
      <PageLayout.Content>
        {isAvailable ? (
          <Content>
            <MemoriesOff />
            <UsedStorage />
            <Group>
              <Title isReadOnly>{t("list")}</Title>
              <MemoryList onEdit={setEdited} />
            </Group>
          </Content>
        ) : (
          <SivoEmptyStateCard title={t("unavailable")} />
        )}
      </PageLayout.Content>
      {edited !== undefined && (
        <UpdateMemoryDialog memory={edited} onClose={() => setEdited(undefined)} />
      )}
    </PageLayout>
  )
}

/** They can be corrected all the same. */
function MemoriesOff() {
  const t = useTranslations("Memories.off")
  const runCommand = useSivoRunKeybinding("button")
  const { data: settings } = useQuery(
    procedureUtils.personalization.chatSettings.queryOptions(),
    queryClient
  )
  // Settings that aren't known yet, or couldn't be read, show no alert; only a clear false does.
  if (settings?.memories !== false) return null
  return (
    <SivoAlert title={t("title")}>
      {t("description")}
      <SivoAlert.PrimaryAction onClick={() => runCommand(appCommands.openSettings.id)}>
        {t("open_settings")}
      </SivoAlert.PrimaryAction>
    </SivoAlert>
  )
}

function UsedStorage() {
  const t = useTranslations("Memories.storage")
  const format = useFormatter()
  // staleTime stands after the spread, so it wins over one that the read may bring along. What is
  // cached is shown at once and, when older than a second, fetched again as the section mounts.
  const { data: metrics } = useQuery(
    { ...memoriesMetricsRead(procedureUtils), staleTime },
    queryClient
  )
  // Loading and failure look alike here: the whole group is left out.
  if (!metrics) return null
  const { storageUsed, totalCount: count } = metrics
  // The storage is a share of one, which the percent style multiplies by a hundred: 0.3 becomes
  // 30%. The same sentence serves the bar and the line below it.
  const text = t("used", { share: format.number(storageUsed, { style: "percent" }), count })
  return (
    <Group>
      <Title>{t("title")}</Title>
      <Storage used={storageUsed} label={t("title")} text={text} />
      <Subtitle>{text}</Subtitle>
    </Group>
  )
}

/**
 * Data is looked at before the error, so a list that was loaded once stays in sight when fetching
 * it again fails. The failure with its retry button appears only when there is nothing to show.
 */
function MemoryList({ onEdit }: { readonly onEdit: (memory: Memory) => void }) {
  const t = useTranslations("Memories")
  const {
    data: memories,
    isError,
    refetch
  } = useQuery({ ...memoriesRead(procedureUtils, null), staleTime }, queryClient)
  // An empty array is truthy, so this has to come before the next check, or an empty table would
  // be drawn.
  if (memories?.length === 0) {
    return (
      <SivoEmptyStateCard
        icon={IconNotebookBookmark}
        title={t("empty")}
        description={t("empty_description")}
      />
    )
  }
  if (memories) {
    return <MemoriesTable memories={memories} onEdit={onEdit} onDelete={deleteMemories} />
  }
  if (!isError) return <SivoLoaderCentered />
  return <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
}
