/*
 * Connects the shared breadcrumb to the app's navigation, so that a click on a crumb and a choice
 * from its list both open a page.
 */
import type { Ref } from "react"
import { getKnowledgeHref } from "../../../parts/knowledge/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import {
  KnowledgeBreadcrumb,
  type KnowledgeBreadcrumbHandle,
  type KnowledgeCrumb
} from "../../../talk/knowledge/index.ts"

/**
 * The ref is an ordinary prop here and reaches the inner breadcrumb through the spread, so a
 * caller can use its handle.
 */
export interface ReaderBreadcrumbProps {
  readonly breadcrumbs: readonly KnowledgeCrumb[]
  readonly current: KnowledgeCrumb
  readonly ref?: Ref<KnowledgeBreadcrumbHandle>
}

/** Each step leads to its own page. */
export function ReaderBreadcrumb(props: ReaderBreadcrumbProps) {
  const { push } = useAppNavigationActions()
  const open = ({ path }: { readonly path: readonly string[] }): void =>
    push(getKnowledgeHref(path))
  return <KnowledgeBreadcrumb {...props} onCrumb={open} onSelect={open} />
}
