/*
 * Draws a sidebar section: a sticky header that folds the body, can be dragged and holds a menu
 * for moving, with the body below it. One `SidebarFold` goes to both halves, so the button and the
 * body agree on the id and the state. That state belongs to the owner: a click only asks for the
 * opposite, and the change shows once new props come in. Places and drops come from the sections
 * context, while the title and the body can also be used without a fold.
 */
import { RovingFocus } from "radix-ui/internal"
import { useId, useRef, type HTMLAttributes, type ReactNode } from "react"
import {
  cn,
  IconArrowDown,
  IconArrowUp,
  IconChevronDownSm,
  SivoDropdownMenuItem,
  SivoSidebar
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SidebarRowMenuButton } from "../rows/SidebarRowMenu.tsx"
import type { WorkSidebarSection } from "./sectionOrder.ts"
import { useSectionDropProps, useSections } from "./SectionsContext.tsx"
import { scrollCategoryBelowHeader } from "./stuckHeaders.ts"

/**
 * Ties a header's button to the body it folds. Both need the same `controlsId`, or `aria-controls`
 * names an element that isn't there.
 */
export interface SidebarFold {
  /** Of the element that is folded. */
  readonly controlsId: string
  readonly isFolded: boolean
  readonly isAnimated: boolean
  readonly onFoldedChange: (isFolded: boolean) => void
}

export interface SidebarSectionProps {
  readonly section: WorkSidebarSection
  readonly label: string
  readonly isFolded: boolean
  readonly onFoldedChange: (isFolded: boolean) => void
  /** Small buttons at the end of the header. */
  readonly actions?: ReactNode
  readonly children: ReactNode
}

/** A part of the sidebar that folds and can stand in another place. */
export function SidebarSection(props: SidebarSectionProps) {
  const { section, label, isFolded, onFoldedChange, actions, children } = props
  const t = useTranslations("Chat.left_panel")
  const header = useRef<HTMLDivElement>(null)
  // Throws outside a `SectionsProvider`, where the drop props would merely be empty. The drop
  // props below are for the header; `SidebarCategoryBody` asks for its own, so a section can be
  // dropped on either.
  const { dragProps, getMove } = useSections()
  const dropProps = useSectionDropProps(section)
  const fold: SidebarFold = {
    controlsId: useId(),
    isFolded,
    isAnimated: true,
    // `isFolded` is the wanted state here and hides the prop of that name, which still holds the
    // old one.
    onFoldedChange(isFolded) {
      onFoldedChange(isFolded)
      if (header.current) scrollCategoryBelowHeader(header.current, "instant")
    }
  }
  // `getMove` gives null at an end of the visible sections. With three visible, the first stands
  // at index 0: up looks at index -1 and finds nothing, down finds index 1. A null disables its
  // item, and when both are null, as for a single visible section, the menu button is not drawn.
  const moves = [
    { label: t("move_up"), icon: IconArrowUp, move: getMove(section, -1) },
    { label: t("move_down"), icon: IconArrowDown, move: getMove(section, 1) }
  ]
  const items = moves.map(({ label, icon, move }) => (
    <SivoDropdownMenuItem key={label} icon={icon} disabled={!move} onClick={move ?? undefined}>
      {label}
    </SivoDropdownMenuItem>
  ))
  return (
    <section aria-label={label}>
      <SivoSidebar.StickyGroupLabel
        {...dragProps(section)}
        {...dropProps}
        ref={header}
        className="group/header"
      >
        <SidebarSectionHeaderTitle fold={fold} label={label} />
        <SidebarSectionHeaderActions>
          {actions}
          {moves.some(({ move }) => move) && (
            <SidebarRowMenuButton
              menu={{ items, boundary: null }}
              label={t("more", { name: label })}
              onCloseAutoFocus={(event) => {
                // The menu's button is hidden again by now.
                event.preventDefault()
                // This finds the fold button, since the title stands before the actions. A button
                // put ahead of it would get the focus instead.
                header.current?.querySelector("button")?.focus()
              }}
            />
          )}
        </SidebarSectionHeaderActions>
      </SivoSidebar.StickyGroupLabel>
      <SidebarCategoryBody section={section} fold={fold}>
        {children}
      </SidebarCategoryBody>
    </section>
  )
}

export interface SidebarSectionHeaderTitleProps {
  /** Null for what is always open. */
  readonly fold: SidebarFold | null
  readonly label: string
  /**
   * Goes on the heading, or on the button when there is a fold. The button's own `onClick` and
   * `className` come later and win, while the plain heading merges the classes.
   */
  readonly titleProps?: HTMLAttributes<HTMLElement>
}

export function SidebarSectionHeaderTitle({
  fold,
  label,
  titleProps
}: SidebarSectionHeaderTitleProps) {
  if (fold) return <SidebarSectionFoldButton fold={fold} label={label} titleProps={titleProps} />
  return (
    <h2
      {...titleProps}
      className={cn("min-w-0 flex-1 truncate font-medium", titleProps?.className)}
    >
      {label}
    </h2>
  )
}

function SidebarSectionFoldButton({
  fold: { controlsId, isFolded, onFoldedChange },
  label,
  titleProps
}: {
  readonly fold: SidebarFold
  readonly label: string
  readonly titleProps: HTMLAttributes<HTMLElement> | undefined
}) {
  // `RovingFocus.Item` lets the arrow keys reach the button, and needs a `RovingFocus.Root` above
  // it. The chevron stays visible while folded; when open it shows only on hover or focus within
  // an ancestor that has the class `group/header`.
  return (
    <h2 className="flex min-w-0 flex-1 font-medium">
      <RovingFocus.Item asChild focusable>
        <button
          type="button"
          aria-expanded={!isFolded}
          aria-controls={controlsId}
          {...titleProps}
          onClick={() => onFoldedChange(!isFolded)}
          className="flex min-w-0 items-center gap-0.5 rounded-control hover:text-default"
        >
          <span className="truncate">{label}</span>
          <IconChevronDownSm
            size={14}
            aria-hidden
            className={cn(
              "shrink-0 motion-safe:transition-[rotate,opacity]",
              isFolded
                ? "-rotate-90 rtl:rotate-90"
                : "opacity-0 group-focus-within/header:opacity-100 group-hover/header:opacity-100"
            )}
          />
        </button>
      </RovingFocus.Item>
    </h2>
  )
}

/** Shown while the pointer or the focus is on the header. */
export const SidebarSectionHeaderActions = ({ children }: { readonly children: ReactNode }) => (
  <div className="invisible z-1 -me-1 flex items-center gap-1 group-focus-within/header:visible group-hover/header:visible has-data-[state=open]:visible">
    {children}
  </div>
)

export interface SidebarCategoryBodyProps {
  /** Others can be dropped at it. */
  readonly section?: WorkSidebarSection
  readonly fold: SidebarFold | null
  readonly children: ReactNode
}

export function SidebarCategoryBody({ section, fold, children }: SidebarCategoryBodyProps) {
  // Called even without a `section`, as hooks must run on each render; the props are then empty
  // and the body takes no drops.
  const dropProps = useSectionDropProps(section)
  return (
    <div {...dropProps} className="flex w-full flex-col pb-2">
      {fold ? (
        <SivoSidebar.MenuFold
          id={fold.controlsId}
          isFolded={fold.isFolded}
          isAnimated={fold.isAnimated}
        >
          {children}
        </SivoSidebar.MenuFold>
      ) : (
        children
      )}
    </div>
  )
}
