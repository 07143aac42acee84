import { useMemo, useState } from "react"
import {
  IconChevronRightSm,
  IconFolder,
  PageSearchInput,
  SivoDocumentIcon
} from "../../../base/design-system/index.ts"
import { useNow, useTranslations } from "../../../base/i18n/index.ts"
import { toFileNameParts } from "../../../bots/documents/index.ts"
import { matchProjectFiles, useDrive } from "../../../bots/projects/index.ts"
import { PanelTabFrame } from "../../../panels/dock/index.ts"
import { formatAge, useDatesCopy } from "../../../parts/schedules/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { RoomLoadFailed } from "../room/RoomLoadFailed.tsx"
import { TabRow } from "./TabSection.tsx"
import { SkeletonRows } from "./TabSkeletons.tsx"
import { useOpenProjectPanel } from "./useOpenProjectPanel.ts"

/** All files of a project, folder by folder. */
export function DriveTab() {
  const t = useTranslations("Bots.project_tabs")
  const dates = useDatesCopy()
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const { projectId } = useRoomHost()
  const { files, isLoading, loadError } = useDrive(projectId)
  const open = useOpenProjectPanel()
  const [folder, setFolder] = useState("")
  const [query, setQuery] = useState("")
  const isSearching = query.trim() !== ""
  const { folders, here } = useMemo(() => listFolder(files, folder), [files, folder])
  const shown = isSearching ? matchProjectFiles(files, query) : here
  if (loadError) return <RoomLoadFailed title={t("files_failed")} loadError={loadError} />
  return (
    <PanelTabFrame>
      <div className="mx-auto grid max-w-measure gap-2 p-4">
        <PageSearchInput
          aria-label={t("search_files")}
          placeholder={t("search_files")}
          value={query}
          onValueChange={setQuery}
        />
        {!isSearching && folder !== "" && (
          <nav aria-label={t("folders")} className="flex flex-wrap items-center text-ui-sm">
            {["", ...parentsOf(folder)].map((path) => (
              <span key={path} className="flex items-center">
                {path !== "" && <IconChevronRightSm aria-hidden size={14} />}
                <button
                  type="button"
                  aria-current={path === folder ? "location" : undefined}
                  onClick={() => setFolder(path)}
                  className="rounded-control px-1.5 py-0.5 hover:bg-state-hover aria-[current=location]:font-medium"
                >
                  <bdi>{path === "" ? t("files") : path.split("/").at(-1)}</bdi>
                </button>
              </span>
            ))}
          </nav>
        )}
        {isLoading && <SkeletonRows />}
        {!isLoading && shown.length + (isSearching ? 0 : folders.length) === 0 && (
          <p className="px-2 text-ui-sm text-muted">
            {isSearching ? t("no_file_found", { query }) : t("no_files")}
          </p>
        )}
        <div>
          {!isSearching &&
            folders.map((name) => (
              <TabRow
                key={`${name}/`}
                icon={<IconFolder aria-hidden size={16} />}
                label={name}
                onOpen={() => setFolder(folder === "" ? name : `${folder}/${name}`)}
              />
            ))}
          {shown.map(({ path, updatedAt }) => {
            const { fileName } = toFileNameParts(path)
            return (
              <TabRow
                key={path}
                icon={<SivoDocumentIcon name={fileName} />}
                label={isSearching ? path : fileName}
                detail={updatedAt !== null && formatAge(updatedAt, now, dates)}
                title={path}
                onOpen={() => open({ kind: "doc", path })}
              />
            )
          })}
        </div>
      </div>
    </PanelTabFrame>
  )
}

const parentsOf = (folder: string): readonly string[] =>
  folder.split("/").map((_, place, steps) => steps.slice(0, place + 1).join("/"))

/** What stands right in a folder, by name. */
export function listFolder<File extends { readonly path: string }>(
  files: readonly File[],
  folder: string
): { readonly folders: readonly string[]; readonly here: readonly File[] } {
  const start = folder === "" ? "" : `${folder}/`
  const below = files.filter(({ path }) => path.startsWith(start))
  const rest = ({ path }: File): string => path.slice(start.length)
  const inFolders = below.filter((file) => rest(file).includes("/"))
  return {
    folders: [...new Set(inFolders.map((file) => rest(file).split("/")[0]!))].toSorted(byName),
    here: below
      .filter((file) => !rest(file).includes("/"))
      .toSorted((one, other) => byName(one.path, other.path))
  }
}

const byName = (one: string, other: string): number =>
  one.localeCompare(other, undefined, { numeric: true })
