/*
 * Lists the projects but leaves the look of a row to the caller: each project becomes a view with
 * translated words, which renderRow draws.
 */
import { Fragment, useMemo, type ReactNode } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useLiveScreen, useProjects } from "../client/useProjects.ts"
import { toProjectRowView, type ProjectRowsCopy, type ProjectRowView } from "./projectRowView.ts"

export interface ProjectRowsProps {
  readonly renderRow: (row: ProjectRowView) => ReactNode
}

/**
 * Outside the component, so that each render passes the same object.
 */
const screen = { kind: "projects" } as const

/** All projects, in the order of the service. */
export function ProjectRows({ renderRow }: ProjectRowsProps) {
  useLiveScreen(screen)
  const { projects } = useProjects()
  const copy = useProjectRowsCopy()
  // The key is on the Fragment, so what renderRow returns needs none.
  return projects.map((project) => (
    <Fragment key={project.id}>{renderRow(toProjectRowView(project, copy))}</Fragment>
  ))
}

function useProjectRowsCopy(): ProjectRowsCopy {
  const t = useTranslations("Bots.project_rows")
  return useMemo(
    () => ({ mentions: (count) => t("mentions", { count }), unread: t("unread") }),
    [t]
  )
}
