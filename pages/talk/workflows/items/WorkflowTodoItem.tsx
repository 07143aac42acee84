import type { WorkflowTodo } from "#shared/records/workflows/index.ts"
import { SivoTypographySpan } from "../../../base/design-system/index.ts"
import { ItemLayout } from "./ItemLayout.tsx"
import { ItemStatusIcon } from "./ItemStatusIcon.tsx"

export function WorkflowTodoItem({ status, title }: WorkflowTodo) {
  return (
    <ItemLayout>
      <ItemStatusIcon status={status} />
      <SivoTypographySpan
        size="sm"
        variant={status === "in_progress" ? "subtle" : "muted"}
        className="min-w-0 wrap-anywhere"
      >
        {title}
      </SivoTypographySpan>
    </ItemLayout>
  )
}
