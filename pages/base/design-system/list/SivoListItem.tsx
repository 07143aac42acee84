/*
 * Draws one row of a list and the parts that stand in it. The row settles whether it is a
 * placeholder, from its own prop or else from the list around it, and hands that to its parts by
 * context, together with an id. The label puts this id on its text, and a row with `onClick` takes
 * its name from there. Pointer and key presses end in the same `onClick`, after those meant for a
 * control inside have been sorted out. A row that goes while it holds the focus passes it on to a
 * neighbour.
 */
import { useComposedRefs } from "radix-ui/internal"
import {
  createContext,
  useContext,
  useId,
  useMemo,
  type HTMLAttributes,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  type Ref
} from "react"
import { cn } from "../kit/cn.ts"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import type { SivoPartProps } from "../kit/SivoPartProps.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { SivoSkeleton } from "../loading/SivoSkeleton.tsx"
import { passFocusOn, rowAttribute } from "./besideRow.ts"
import { isInteractiveDescendant } from "./isInteractiveDescendant.ts"
import { ListContext } from "./ListContext.ts"
import { listItemVariants } from "./listItemVariants.ts"

const styles = listItemVariants()

/**
 * Null outside a row, which is how `useListItem` notices a part that has been misplaced.
 */
const ListItemContext = createContext<{
  readonly styles: typeof styles
  readonly labelId: string
  readonly isSkeleton: boolean
} | null>(null)

export interface SivoListItemProps extends Omit<HTMLAttributes<HTMLDivElement>, "onClick"> {
  /** Runs for a press on the row, and for Enter and the space key while it has the focus. */
  readonly onClick?:
    | ((event: MouseEvent<HTMLDivElement> | KeyboardEvent<HTMLDivElement>) => void)
    | undefined
  /**
   * Takes the row out of the Tab order and drops its presses. The caller's `onKeyDown` still runs,
   * and controls inside are not switched off by it.
   */
  readonly isDisabled?: boolean | undefined
  /** False leaves out the line above the row. */
  readonly separator?: boolean | undefined
  /** Draws the pieces of the row as placeholders. */
  readonly skeleton?: boolean | undefined
  readonly ref?: Ref<HTMLDivElement> | undefined
}

/**
 * The caller's other props are spread after `role`, `tabIndex` and `aria-labelledby`, and so can
 * replace them. They come before the ref, the handlers and the classes, which they can't replace.
 */
export function SivoListItem({
  onClick,
  onKeyDown,
  isDisabled = false,
  separator,
  skeleton,
  ref,
  className,
  ...elementProps
}: SivoListItemProps) {
  const list = useContext(ListContext)
  // `??` and not `||`: a row that says false is drawn in full even in a list that is loading.
  const isSkeleton = skeleton ?? list.isSkeleton
  const labelId = useId()
  // Keeps the same object between renders, so that the parts aren't drawn again merely because the
  // context looks new.
  const context = useMemo(() => ({ styles, labelId, isSkeleton }), [labelId, isSkeleton])
  const isClickable = onClick !== undefined && !isDisabled

  // The controls inside the row keep their own presses and keys.
  const press = (event: MouseEvent<HTMLDivElement>) => {
    if (!isInteractiveDescendant(event.target, event.currentTarget)) onClick?.(event)
  }
  const pressByKey = (event: KeyboardEvent<HTMLDivElement>) => {
    // The caller comes first, and can keep a key from the row by preventing its default. This also
    // runs for a row that can't be clicked.
    onKeyDown?.(event)
    if (event.defaultPrevented || !isClickable) return
    if (event.key !== "Enter" && event.key !== " ") return
    // Has to come before `preventDefault`, or else a space typed into a field in the row would be
    // lost, and Enter on a button inside would not press it.
    if (isInteractiveDescendant(event.target, event.currentTarget)) return
    // The space key would scroll the page otherwise.
    event.preventDefault()
    onClick(event)
  }
  return (
    <ListItemContext value={context}>
      <div
        // A link may hold other controls, which a button may not.
        {...(onClick && {
          role: "link",
          tabIndex: isDisabled ? -1 : 0,
          "aria-labelledby": labelId
        })}
        {...rowAttribute}
        {...elementProps}
        ref={useComposedRefs(ref, passFocusOn)}
        data-clickable={isClickable ? "" : undefined}
        aria-disabled={isDisabled || undefined}
        onClick={isClickable ? press : undefined}
        onKeyDown={pressByKey}
        className={styles.base({
          isClickable,
          hasSeparator: separator ?? list.hasSeparators,
          className
        })}
      />
    </ListItemContext>
  )
}

export interface SivoListItemLeadingProps extends SivoPartProps {
  /** Puts a small frame around an icon. */
  readonly isFramed?: boolean | undefined
}

export function SivoListItemLeading({ isFramed, className, children }: SivoListItemLeadingProps) {
  const { isSkeleton } = useListItem("ListItemLeading")
  if (isSkeleton) {
    return (
      <SivoSkeleton className={cn("shrink-0", isFramed ? "size-8 rounded-control" : "size-4")} />
    )
  }
  return <div className={styles.leading({ isFramed, className })}>{children}</div>
}

export interface SivoListItemContentProps {
  readonly direction?: "row" | "column" | undefined
  readonly align?: "start" | "center" | "end" | undefined
  readonly children?: ReactNode
}

/**
 * Without `align`, a row of content is centred across its direction and a column begins at the
 * start edge. The default can read `direction` because that one is destructured before it.
 */
export function SivoListItemContent({
  direction = "row",
  align = direction === "row" ? "center" : "start",
  children
}: SivoListItemContentProps) {
  // Called for its check alone: the content looks the same in a placeholder, and the parts inside
  // it draw theirs.
  useListItem("ListItemContent")
  return (
    <div
      className={styles.content({ contentDirection: direction, contentAlign: align })}
      {...getDesignSystemInspectorAttrs("ListItemContent", { direction, align })}
    >
      {children}
    </div>
  )
}

export function SivoListItemLabel({ className, children }: SivoPartProps) {
  const { isSkeleton, labelId } = useListItem("ListItemLabel")
  if (isSkeleton) return <SivoSkeleton className="my-1 h-2.5 w-40 max-w-full" />
  return (
    <span id={labelId} className={styles.label({ className })}>
      {children}
    </span>
  )
}

export function SivoListItemDescription({ className, children }: SivoPartProps) {
  const { isSkeleton } = useListItem("ListItemDescription")
  if (isSkeleton) return <SivoSkeleton className="my-1 h-2.5 w-64 max-w-full" />
  return <span className={styles.description({ className })}>{children}</span>
}

/**
 * Unlike the label and the description, it keeps its own element around the placeholder, which
 * holds it at the end of the row.
 */
export function SivoListItemTrailing({ className, children }: SivoPartProps) {
  const { isSkeleton } = useListItem("ListItemTrailing")
  return (
    <div className={styles.trailing({ className })}>
      {isSkeleton ? <SivoSkeleton className="h-2.5 w-12 max-w-full" /> : children}
    </div>
  )
}

function useListItem(part: string) {
  return useRequiredContext(ListItemContext, `${part} must be used within ListItem`)
}
