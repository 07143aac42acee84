/*
 * Holds the state of the account menu: whether it is open, which of three views it shows, and
 * which switch is under way. The overview leads to a list, a choice there starts a switch, and a
 * finished switch closes the menu and tells the caller. The views sit in a Suspense boundary of
 * their own, so waiting for one leaves the sidebar in place.
 */
import { Suspense, useState, type ReactNode } from "react"
import {
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger,
  sidebarMenuVariants
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../session/useSession.ts"
import { sessionToAccountMenuUser } from "./accountMenuRecords.ts"
import {
  AccountMenuOverview,
  OrganizationList,
  prepareAccountMenu,
  WorkspaceList
} from "./lazyMenuParts.ts"
import { SignedInUser } from "./SignedInUser.tsx"
import {
  useSwitchOrganization,
  useSwitchWorkspace,
  type SwitchTo,
  type SwitchToOrganization
} from "./useSwitchContext.ts"

export interface AccountMenuProps {
  readonly switchOrganization: SwitchToOrganization
  readonly switchWorkspace: SwitchTo
  /** The service has moved the person; what the page shows is still of the old place. */
  readonly onContextSwitchSuccess: () => void
  /** Ways to what belongs to the open workspace. */
  readonly workspaceItems?: ReactNode
  /** Brings their scripts, if they come late, before the menu opens. */
  readonly prepareWorkspaceItems?: () => void
}

export type AccountMenuView = "overview" | "organizations" | "workspaces"

/** The signed-in person at the foot of the sidebar, and the menu that opens there. */
export function AccountMenu({
  switchOrganization,
  switchWorkspace,
  onContextSwitchSuccess,
  workspaceItems,
  prepareWorkspaceItems
}: AccountMenuProps) {
  const t = useTranslations("AccountMenu.navigation")
  // The session must be there already; the trigger needs the person's name for its label.
  const user = sessionToAccountMenuUser(useAuthenticatedSession().session)
  const [isOpen, setIsOpen] = useState(false)
  const [view, setView] = useState<AccountMenuView>("overview")
  /** The list that the person has gone back from. */
  const [left, setLeft] = useState<AccountMenuView | null>(null)
  // Given to both switches. It closes the menu before the caller replaces what the page shows.
  const finish = () => {
    setIsOpen(false)
    onContextSwitchSuccess()
  }
  // While this is pending, its variables tell the list which row gets the loader.
  const organization = useSwitchOrganization(switchOrganization, finish)
  const workspace = useSwitchWorkspace(switchWorkspace, finish)
  // The view is reset on opening, not on closing. `finish` closes without coming through here, so
  // a menu closed from the workspace list is still set to that list until it is opened again.
  const open = (isNowOpen: boolean) => {
    setIsOpen(isNowOpen)
    if (!isNowOpen) return
    setView("overview")
    // A freshly opened menu has no list to return from, so neither button of the overview takes
    // the focus.
    setLeft(null)
  }
  // Runs at each pointer entry and each focus, so both functions have to bear being called
  // repeatedly.
  const prepare = () => {
    prepareAccountMenu()
    prepareWorkspaceItems?.()
  }
  // From the workspaces this gives `left` = "workspaces" and `view` = "overview", and the overview
  // then focuses its workspace button.
  const back = () => {
    setLeft(view)
    setView("overview")
  }

  return (
    <SivoPopover open={isOpen} onOpenChange={open}>
      <SivoPopoverTrigger
        aria-label={t("trigger.label", { name: user.name })}
        onPointerEnter={prepare}
        onFocus={prepare}
        className={sidebarMenuVariants().base({ className: "min-w-0 flex-1 gap-2 ps-0.5" })}
      >
        <SignedInUser />
      </SivoPopoverTrigger>
      <SivoPopoverContent
        hideWhenDetached
        side="top"
        aria-label={t("trigger.label", { name: user.name })}
        onOpenAutoFocus={focusWhole}
        className="flex w-72 flex-col overflow-hidden p-0"
      >
        <Suspense fallback={null}>
          {view === "overview" && (
            <AccountMenuOverview
              user={user}
              left={left}
              onOpen={setView}
              workspaceItems={workspaceItems}
            />
          )}
          {view === "organizations" && (
            <OrganizationList
              user={user}
              pendingId={
                organization.isPending ? organization.variables.organizationUuid : undefined
              }
              onChoose={(organizationUuid) => organization.mutate({ organizationUuid })}
              onBack={back}
            />
          )}
          {view === "workspaces" && (
            <WorkspaceList
              user={user}
              pendingId={workspace.isPending ? workspace.variables.workspaceId : undefined}
              onChoose={(workspaceId) => workspace.mutate({ workspaceId })}
              onBack={back}
            />
          )}
        </Suspense>
      </SivoPopoverContent>
    </SivoPopover>
  )
}

/** The first thing to press is not what the menu is opened for. */
function focusWhole(event: Event): void {
  // Stops the popover from focusing its first control by itself.
  event.preventDefault()
  // The focus still has to move into the menu, or the keyboard would stay outside of it.
  if (event.currentTarget instanceof HTMLElement) event.currentTarget.focus()
}
