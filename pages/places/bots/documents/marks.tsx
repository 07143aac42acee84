import { useQuery } from "@tanstack/react-query"
import { IconFolder, IconUsers2 } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { RowView } from "../../../bots/documents/index.ts"
import { useDadiVudTRPC } from "../../../bots/procedures/index.ts"
import { projectTitleOf } from "../../../bots/projects/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** On the row of a document that another bot has. */
export function KivetName({ kivet }: Pick<RowView, "kivet">) {
  const t = useTranslations("Bots.documents_view")
  if (!kivet || kivet.name === "") return null
  const { name } = kivet
  return (
    <bdi title={t("from_bot", { name })} className="max-w-2/5 truncate text-ui-xs text-subtle">
      {name}
    </bdi>
  )
}

/** Its reader has not seen it as it is now. */
export function FreshnessDot({ freshness }: Pick<RowView, "freshness">) {
  const t = useTranslations("Bots.documents_view")
  if (freshness === "seen") return null
  return (
    <span
      role="img"
      aria-label={t(freshness === "new" ? "new_dot" : "changed_dot")}
      className="absolute -end-1 -top-0.5 size-2 rounded-full bg-primary ring-2 ring-(--bg-default)"
    />
  )
}

/** People of a project see what lies there. */
export function SharedSign() {
  const t = useTranslations("Bots.documents_view")
  return (
    <span role="img" aria-label={t("with_project")} title={t("with_project")}>
      <IconUsers2 aria-hidden size={14} className="text-subtle" />
    </span>
  )
}

/** Filled, so that folders stand out among documents. */
export const FolderGlyph = () => (
  <IconFolder aria-hidden size={16} className="text-subtle [--icon-fill:currentColor]" />
)

/** Of the project whose folder it is. */
export function ProjectEmoji({ shortId }: { readonly shortId: string }) {
  const { projects } = useDadiVudTRPC()
  // Whoever named the folder has asked for the projects already.
  const { data } = useQuery({ ...projects.list.queryOptions(), enabled: false }, queryClient)
  const project = data?.projects.find((known) => known.shortId === shortId)
  if (!project) return <FolderGlyph />
  return (
    <span
      aria-hidden
      className="grid size-5 place-items-center rounded-xs bg-card-subtle text-ui-xs"
    >
      {projectTitleOf(project.emoji, project.name).emoji}
    </span>
  )
}
