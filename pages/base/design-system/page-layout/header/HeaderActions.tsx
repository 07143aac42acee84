import { Children, cloneElement, isValidElement, type ReactElement, type ReactNode } from "react"
import { SivoButton, type SivoButtonProps } from "../../button/SivoButton.tsx"
import {
  SivoButtonLeadIcon,
  SivoButtonTailIcon,
  type SivoButtonIconProps
} from "../../button/SivoButtonIcons.tsx"
import { SivoButtonTooltip } from "../../button/SivoButtonTooltip.tsx"
import { IconDots } from "../../icons/actions.tsx"
import { createSlotLists } from "../../kit/slots.ts"
import { SivoFlex } from "../../layout/SivoFlex.tsx"
import {
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuTrigger
} from "../../menu/SivoDropdownMenu.tsx"
import {
  SivoDropdownMenuItem,
  type SivoDropdownMenuItemProps
} from "../../menu/SivoDropdownMenuItems.tsx"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { SivoTooltip, SivoTooltipContent, SivoTooltipTrigger } from "../../tooltip/SivoTooltip.tsx"
import { usePageLayoutContext } from "../PageLayoutContext.ts"
import { removeClassName } from "./removeClassName.ts"

export interface HeaderActionsProps {
  readonly children?: ReactNode
}

/** What people come to the page for, as a rule one primary button. */
export function HeaderMainActions({ children }: HeaderActionsProps) {
  const { isHeaderCollapsedIntoTopBar } = usePageLayoutContext()
  if (Children.toArray(children).length === 0) return null
  return (
    <SivoFlex
      alignItems="center"
      justifyContent="end"
      gap={2}
      shrink={0}
      // The top bar has them then.
      aria-hidden={isHeaderCollapsedIntoTopBar}
      inert={isHeaderCollapsedIntoTopBar}
    >
      {children}
    </SivoFlex>
  )
}

/** A button beside the main actions. Where there is no room for it, it goes into the menu. */
export function HeaderSecondaryAction(props: SivoButtonProps) {
  return <SivoButton variant="secondary" {...removeClassName(props)} />
}

/** The caller's own control, as it is. */
export function HeaderCustomAction({ children }: HeaderActionsProps) {
  return children
}

/** The menu for everything else. */
export function HeaderMenuActions({ children }: HeaderActionsProps) {
  const t = useUiTranslations("Ui.components.pageLayout")
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconDots}
          aria-label={t("moreActions")}
        />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end">{children}</SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

export function HeaderMenuAction(props: SivoDropdownMenuItemProps) {
  return <SivoDropdownMenuItem {...removeClassName(props)} />
}

/** The menu with the secondary action as its first item. */
export function getHeaderMenuActionsWithSecondaryAction(
  menuActions: ReactNode,
  secondaryAction: ReactNode
): ReactNode {
  const item = convertSecondaryActionToMenuItem(secondaryAction)
  if (!item) return menuActions
  if (!isValidElement<HeaderActionsProps>(menuActions)) {
    return <HeaderMenuActions>{item}</HeaderMenuActions>
  }
  return cloneElement(menuActions, undefined, item, menuActions.props.children)
}

function convertSecondaryActionToMenuItem(action: ReactNode): ReactElement | null {
  if (!isValidElement<SivoButtonProps>(action)) return null
  const { disabled, isDisabled = disabled, isLoading, href, target, rel, onClick } = action.props
  // These parts work only inside a button. The item has a place of its own for the first icon.
  const { leadIcon, main } = createSlotLists(action.props.children, {
    leadIcon: SivoButtonLeadIcon,
    tailIcon: SivoButtonTailIcon,
    tooltip: SivoButtonTooltip
  })
  const leadIconProps = leadIcon[0]?.props as SivoButtonIconProps | undefined
  const label = Children.toArray(main)
  return (
    <HeaderMenuAction
      key="secondary-action"
      icon={action.props.icon ?? leadIconProps?.icon}
      disabled={isDisabled || isLoading}
      asChild={href !== undefined}
      onClick={onClick}
    >
      {href === undefined ? label : <a {...{ href, target, rel }}>{label}</a>}
    </HeaderMenuAction>
  )
}

export interface HeaderActionDisabledTooltipProps {
  readonly isDisabled: boolean
  readonly tooltip?: ReactNode
  readonly children: ReactNode
}

/** Says why an action is off. The wrapper takes the focus that the action itself no longer can. */
export function HeaderActionDisabledTooltip({
  isDisabled,
  tooltip,
  children
}: HeaderActionDisabledTooltipProps) {
  if (!isDisabled || !tooltip) return children
  return (
    <SivoTooltip>
      <SivoTooltipTrigger asChild>
        <span tabIndex={0} className="inline-flex rounded-control">
          {children}
        </span>
      </SivoTooltipTrigger>
      <SivoTooltipContent side="bottom" align="end">
        {tooltip}
      </SivoTooltipContent>
    </SivoTooltip>
  )
}
