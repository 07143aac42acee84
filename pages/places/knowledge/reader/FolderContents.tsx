/*
 * Lists the children of a folder, looked up by its path in the navigation that the knowledge pages
 * share.
 */
import { ListPages, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getFileNavigationPathKey, useKnowledgeNavigation } from "../../../parts/knowledge/index.ts"
import { EntryRow } from "./EntryRow.tsx"

/** What stands in a folder. Nothing for one that holds no more than its own text. */
export function FolderContents({ path }: { readonly path: readonly string[] }) {
  const t = useTranslations("Knowledge.reader")
  const navigation = useKnowledgeNavigation({ isEnabled: true })
  // Not loaded yet is kept apart from empty: a skeleton here, nothing at all below.
  if (!navigation) return <SivoSkeleton className="h-4 w-2/5" />
  // Paths are arrays, and two arrays with the same segments are not the same key, so the lookup
  // goes through a key made from the path. An unknown path counts as a folder without children.
  const children = navigation.nodesByPath.get(getFileNavigationPathKey(path))?.children ?? []
  if (children.length === 0) return null
  return (
    <section className="-mx-2 self-stretch">
      <h2 className="mb-1 px-2 text-ui-xs font-medium text-subtle">{t("in_folder")}</h2>
      <ul>
        <ListPages items={children} getKey={({ entry }) => getFileNavigationPathKey(entry.path)}>
          {({ entry }) => <EntryRow entry={entry} />}
        </ListPages>
      </ul>
    </section>
  )
}
