/*
 * Lays out a list with its groups and headings, and tells the rows inside how to look. The view
 * sets by context whether all is drawn as placeholders. A group passes this on unchanged and adds
 * its own choice about the lines between rows. Rows and headings read from the nearest of the two.
 */
import { useContext, useMemo, type ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import { SivoSkeleton } from "../loading/SivoSkeleton.tsx"
import { SivoTypographyH3, type SivoTextProps } from "../text/SivoTypography.tsx"
import { ListContext } from "./ListContext.ts"

export interface SivoListViewProps extends ComponentProps<"div"> {
  /** Draws every piece inside as a placeholder. */
  readonly skeleton?: boolean | undefined
}

export function SivoListView({ skeleton = false, className, ...elementProps }: SivoListViewProps) {
  const context = useMemo(() => ({ isSkeleton: skeleton, hasSeparators: true }), [skeleton])
  return (
    <ListContext value={context}>
      <div
        {...elementProps}
        aria-busy={skeleton || undefined}
        className={cn("flex flex-col gap-6", className)}
      />
    </ListContext>
  )
}

export interface SivoListGroupProps extends ComponentProps<"div"> {
  readonly columns?: 1 | 2 | undefined
  /** False leaves out the lines between the rows. */
  readonly separator?: boolean | undefined
}

/**
 * With two columns, the second row stands at the top beside the first one, which has no line above
 * it, so its line is made transparent too.
 */
export function SivoListGroup({
  columns = 1,
  separator = true,
  className,
  ...elementProps
}: SivoListGroupProps) {
  const { isSkeleton } = useContext(ListContext)
  // A context is replaced as a whole, so `isSkeleton` has to be copied from the one outside, or
  // rows in a group would miss that the list is loading.
  const context = useMemo(() => ({ isSkeleton, hasSeparators: separator }), [isSkeleton, separator])
  return (
    <ListContext value={context}>
      <div
        {...elementProps}
        className={cn(
          columns === 2 && "grid grid-cols-2 gap-x-8 [&>:nth-of-type(2)]:border-transparent",
          className
        )}
      />
    </ListContext>
  )
}

/**
 * Spans both columns of a group, so that the rows after it begin on a new line.
 */
export function SivoListHeading({ className, children, ...textProps }: SivoTextProps) {
  const { isSkeleton } = useContext(ListContext)
  return (
    <SivoTypographyH3
      {...textProps}
      size="xs"
      weight="medium"
      variant="subtle"
      className={cn("col-span-full pb-1.5", className)}
    >
      {isSkeleton ? <SivoSkeleton className="my-1 h-2 w-20" /> : children}
    </SivoTypographyH3>
  )
}
