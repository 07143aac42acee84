import {
  Children,
  useEffect,
  useRef,
  type ComponentProps,
  type ReactElement,
  type ReactNode
} from "react"
import { createPortal } from "react-dom"
import { createSlotLists } from "../../kit/slots.ts"
import { SivoFlex } from "../../layout/SivoFlex.tsx"
import { SivoTypographySpan } from "../../text/SivoTypography.tsx"
import { usePageLayoutContext } from "../PageLayoutContext.ts"
import { pageLayoutVariants } from "../pageLayoutVariants.ts"
import {
  getHeaderMenuActionsWithSecondaryAction,
  HeaderCustomAction,
  HeaderMainActions,
  HeaderMenuActions,
  HeaderSecondaryAction,
  type HeaderActionsProps
} from "./HeaderActions.tsx"
import { hasHeaderContextTag } from "./HeaderContextTag.tsx"
import { HeaderDescription } from "./HeaderDescription.tsx"
import { renderLeading, type HeaderGraphic } from "./headerIcon.ts"
import { HeaderSearch } from "./HeaderSearch.tsx"
import { HeaderTitle, type HeaderTitleProps } from "./HeaderTitle.tsx"

export interface PageLayoutHeaderProps extends ComponentProps<"header"> {
  /** Before the title. Without one it is a tag; `null` leaves the place empty. */
  readonly icon?: HeaderGraphic | undefined
  /** Something else in the icon's place, such as an avatar. */
  readonly leading?: HeaderGraphic | undefined
}

/** Its pieces stand where the header wants them, in whatever order they are given. */
export function PageLayoutHeader({
  icon,
  leading,
  className,
  children,
  ...elementProps
}: PageLayoutHeaderProps) {
  const {
    variant,
    verticalAlign,
    isLoading,
    topBarSlot,
    isHeaderCollapsedIntoTopBar,
    setIsHeaderInView
  } = usePageLayoutContext()
  const titleRow = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // Several changes may come at once; the last one counts.
    const observer = new IntersectionObserver((entries) =>
      setIsHeaderInView(entries.at(-1)?.isIntersecting ?? true)
    )
    observer.observe(titleRow.current!)
    return () => {
      observer.disconnect()
      setIsHeaderInView(true)
    }
  }, [setIsHeaderInView])

  const slots = createSlotLists(children, {
    title: HeaderTitle,
    description: HeaderDescription,
    search: HeaderSearch,
    customAction: HeaderCustomAction,
    secondaryAction: HeaderSecondaryAction,
    mainActions: HeaderMainActions,
    menuActions: HeaderMenuActions
  })
  return (
    <header
      {...elementProps}
      className={pageLayoutVariants({ variant, verticalAlign }).header({ className })}
    >
      {/* Where both have too little room, the buttons stand below the title. */}
      <div ref={titleRow} className="flex flex-wrap items-start gap-x-4 gap-y-2">
        <div className="relative min-w-0 flex-1 basis-48">
          {renderLeading({
            className: "absolute -start-7 top-1.5 size-5 text-muted",
            // The default icon would only jump to the right one.
            icon: icon ?? (isLoading ? null : icon),
            leading
          })}
          {slots.title[0]}
        </div>
        <SivoFlex alignItems="center" gap={2} className="h-8">
          {Children.toArray(slots.customAction)}
          {slots.secondaryAction[0]}
          {slots.mainActions[0]}
          {slots.menuActions[0]}
        </SivoFlex>
      </div>
      {slots.description.length > 0 && <div className="mt-1.5">{slots.description[0]}</div>}
      <div
        className={hasHeaderContextTag(slots.main) ? "mt-2.5 flex flex-wrap gap-1.5" : undefined}
      >
        {Children.toArray(slots.main)}
      </div>
      {slots.search.length > 0 && <div className="mt-5">{slots.search[0]}</div>}
      {topBarSlot &&
        createPortal(
          <HeaderInTopBar
            isWhole={isHeaderCollapsedIntoTopBar}
            title={slots.title[0]}
            mainActions={slots.mainActions[0]}
            menuActions={getHeaderMenuActionsWithSecondaryAction(
              slots.menuActions[0],
              slots.secondaryAction[0]
            )}
          />,
          topBarSlot
        )}
    </header>
  )
}

interface HeaderInTopBarProps {
  /** Else the header itself is in sight, and the bar only names the page at the end of the way to it. */
  readonly isWhole: boolean
  readonly title: ReactElement | undefined
  readonly mainActions: ReactElement | undefined
  readonly menuActions: ReactNode
}

function HeaderInTopBar({ isWhole, title, mainActions, menuActions }: HeaderInTopBarProps) {
  const titleProps = title?.props as HeaderTitleProps | undefined
  return (
    <>
      <SivoTypographySpan weight="medium" truncate aria-hidden={!isWhole} className="flex-1">
        {titleProps?.editable ? titleProps.value : titleProps?.children}
      </SivoTypographySpan>
      {isWhole && (mainActions?.props as HeaderActionsProps | undefined)?.children}
      {isWhole && menuActions}
    </>
  )
}
