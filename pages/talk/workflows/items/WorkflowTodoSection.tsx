import { useId } from "react"
import type { WorkflowTodo } from "#shared/records/workflows/index.ts"
import { SivoTypographyH4, SivoTypographyP } from "../../../base/design-system/index.ts"
import { WorkflowTodoItem } from "./WorkflowTodoItem.tsx"

export interface TodoSection {
  /** Its key among the others. */
  readonly status: string
  /**
   * Shown as the heading, and also read out as the name of the section.
   */
  readonly title: string
  /** Said below the title. */
  readonly disclaimer?: string | undefined
  readonly items: readonly WorkflowTodo[]
}

export function WorkflowTodoSection({ status, title, disclaimer, items }: TodoSection) {
  // The heading and the section share this id. It is generated for each mounted section, so
  // several on one page do not clash.
  const titleId = useId()
  return (
    <section aria-labelledby={titleId}>
      <SivoTypographyH4 id={titleId} size="xs" weight="medium" variant="subtle">
        {title}
      </SivoTypographyH4>
      {disclaimer && (
        <SivoTypographyP size="xs" variant="hint">
          {disclaimer}
        </SivoTypographyP>
      )}
      <ul className="mt-1 grid grid-cols-1 gap-1">
        {items.map((item, index) => (
          // Titles may come twice.
          // oxlint-disable-next-line react/no-array-index-key -- with the title it stays the item's own
          <li key={`${item.title}-${status}-${index}`}>
            <WorkflowTodoItem {...item} />
          </li>
        ))}
      </ul>
    </section>
  )
}
