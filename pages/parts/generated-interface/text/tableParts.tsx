/*
 * Styles the tables of Markdown, with the lines shared out among three parts. The wrapper draws
 * the outer frame, the table draws a line under each row but the last, and the cells draw those
 * between columns. Changing one part alone can double a line or lose it. Each part also keeps node
 * off the DOM element and puts the caller's classes last.
 */
import { cn } from "../../../base/design-system/index.ts"
import type { MarkdownElementProps } from "../../markdown/index.ts"

/** Scrolls sideways where the table is wider than its place. */
export function TableWrapper({
  node: _node,
  className,
  ...tableProps
}: MarkdownElementProps<"table">) {
  return (
    <div className="my-3 w-full overflow-x-auto rounded-card-md border border-default">
      <table
        {...tableProps}
        className={cn(
          "w-full border-collapse text-ui-sm",
          // The head's only row is not the last of the table.
          "[&_tr]:border-b [&_tr]:border-default [&>:last-child>tr:last-child]:border-b-0",
          className
        )}
      />
    </div>
  )
}

export function TableHead({ node: _node, className, ...cellProps }: MarkdownElementProps<"th">) {
  return (
    <th
      {...cellProps}
      className={cn(
        "border-e border-b-0 border-default px-3 py-2 text-start font-medium last:border-e-0",
        className
      )}
    />
  )
}

export function TableCell({ node: _node, className, ...cellProps }: MarkdownElementProps<"td">) {
  return (
    <td
      {...cellProps}
      className={cn("border-e border-b-0 border-default px-3 py-2 last:border-e-0", className)}
    />
  )
}
