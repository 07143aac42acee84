/*
 * A popover in which one types part of a name and opens a file. The paths become a tree, which is
 * narrowed to what answers the query, put in order of how well it answers, and laid out as a flat
 * list of indented rows. Choosing a row hands its path to `onOpen` and closes the popover. The
 * query is state of the search, while the outer component only holds whether the popover is open.
 */
import { useMemo, useState } from "react"
import {
  fuzzyMatch,
  IconMagnifier,
  ListPages,
  PageLayout,
  SivoCommand,
  SivoCommandEmpty,
  SivoCommandInput,
  SivoCommandItem,
  SivoCommandList,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { buildSkillFileTree } from "../../files/buildSkillFileTree.ts"
import { buildSkillFileTreeItems, type SkillFileTreeItem } from "./buildSkillFileTreeItems.tsx"

export interface FindSkillFileProps {
  readonly paths: readonly string[]
  readonly onOpen: (path: string) => void
}

/** Finds one of a skill's many files by its name. */
export function FindSkillFile({ paths, onOpen }: FindSkillFileProps) {
  const t = useTranslations("Skills.editor.find_file")
  const [isOpen, setIsOpen] = useState(false)
  return (
    <SivoPopover open={isOpen} onOpenChange={setIsOpen}>
      <SivoPopoverTrigger asChild>
        <PageLayout.TopBar.QuickAction icon={IconMagnifier} label={t("label")} />
      </SivoPopoverTrigger>
      <SivoPopoverContent align="end" aria-label={t("label")} className="w-80 p-0">
        <FileSearch
          paths={paths}
          onOpen={(path) => {
            onOpen(path)
            setIsOpen(false)
          }}
        />
      </SivoPopoverContent>
    </SivoPopover>
  )
}

function FileSearch({ paths, onOpen }: FindSkillFileProps) {
  const t = useTranslations("Skills.editor.find_file")
  const [query, setQuery] = useState("")
  // The tree depends on the paths alone, so typing does not build it anew; only the narrowing and
  // ranking below run for each query.
  const nodes = useMemo(() => buildSkillFileTree(paths), [paths])
  const wanted = query.trim()
  // The command list has its own filter turned off, so what is left out and what comes first is
  // decided here. Without a query the order by name stands.
  const items = buildSkillFileTreeItems(nodes, wanted, "name")
  const rows = toRows(wanted ? putBestFirst(items, wanted).items : items)
  return (
    <SivoCommand label={t("label")} shouldFilter={false}>
      <SivoCommandInput value={query} onValueChange={setQuery} placeholder={t("placeholder")} />
      <SivoCommandList>
        <SivoCommandEmpty>{t("empty")}</SivoCommandEmpty>
        {/* Another search begins at the top again. */}
        <ListPages key={wanted} items={rows} getKey={({ item }) => item.entry.path}>
          {({ item: { entry, icon }, depth }) => (
            <SivoCommandItem
              value={entry.path}
              // Folders only say where the files lie.
              disabled={entry.type === "page"}
              onSelect={() => onOpen(entry.absolutePath)}
              style={{ paddingInlineStart: 8 + depth * 16 }}
            >
              {icon}
              <bdi className="truncate">{entry.label}</bdi>
            </SivoCommandItem>
          )}
        </ListPages>
      </SivoCommandList>
    </SivoCommand>
  )
}

/** Enter opens the first file, so that must be the one that is meant. */
function putBestFirst(
  items: readonly SkillFileTreeItem[],
  query: string
): { readonly items: readonly SkillFileTreeItem[]; readonly score: number } {
  // A folder scores as high as the best file beneath it and so rises together with that file. Of
  // two files with the same match, "file-49.md" loses 0.010 and "file-490.md" 0.011, which puts
  // the shorter first. Equal scores keep the order that they came in, as the sort is stable.
  const ranked = items
    .map((item) => {
      const { type, label } = item.entry
      const { items: children, score } = putBestFirst(item.children, query)
      // Of two names that answer alike, the shorter one is closer.
      const own = type === "file" ? (fuzzyMatch(query, label) ?? 0) - label.length / 1000 : 0
      return { item: { ...item, children }, score: Math.max(own, score) }
    })
    .toSorted((a, b) => b.score - a.score)
  return { items: ranked.map(({ item }) => item), score: ranked[0]?.score ?? 0 }
}

interface Row {
  readonly item: SkillFileTreeItem
  readonly depth: number
}

/**
 * A folder comes right before its children, which are one level deeper: a file in a top folder has
 * depth 1 and is indented by 8 + 16 = 24 pixels.
 */
const toRows = (items: readonly SkillFileTreeItem[], depth = 0): Row[] =>
  items.flatMap((item) => [{ item, depth }, ...toRows(item.children, depth + 1)])
