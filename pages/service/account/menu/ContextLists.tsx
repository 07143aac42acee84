/*
 * Shows the two lists from which a person picks another organization or workspace, both under a
 * header with a back button. Each list hands ContextList a cache key, a page-fetching function,
 * the id of the current entry and a render function for one row. A choice travels up as an id
 * through onChoose, and the switching itself is left to the caller. The caller also owns pendingId
 * and passes it back down, so nothing is kept as state here.
 */
import type { ReactNode } from "react"
import { IconArrowLeft, OrganizationIdentity } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AccountMenuIconButton } from "./AccountMenuPieces.tsx"
import type { AccountMenuUser } from "./accountMenuRecords.ts"
import { ContextList } from "./ContextList.tsx"
import { createFetchOrganizations, createFetchWorkspaces } from "./fetchContexts.ts"
import { WorkspaceIdentity } from "./WorkspaceIdentity.tsx"

export interface ContextListsProps {
  readonly user: AccountMenuUser
  /**
   * The id of the entry being switched to, or undefined while no switch is running.
   */
  readonly pendingId: string | undefined
  readonly onChoose: (id: string) => void
  readonly onBack: () => void
}

/**
 * Created once per module, so the lists get the same function on every render.
 */
const fetchOrganizations = createFetchOrganizations()
const fetchWorkspaces = createFetchWorkspaces()

export function OrganizationList({ user, pendingId, onChoose, onBack }: ContextListsProps) {
  const t = useTranslations("ContextSwitcher")
  return (
    <ListView title={t("hint_organization")} onBack={onBack}>
      <ContextList
        label={t("label_organization")}
        listKey={["organizations", user.uuid]}
        fetchPage={fetchOrganizations}
        activeId={user.organization.uuid}
        pendingId={pendingId}
        onChoose={onChoose}
      >
        {({ name, custom_domain: domain }) => (
          <OrganizationIdentity
            className="flex-1"
            organizationName={name}
            info={domain ?? undefined}
            size="smaller"
          />
        )}
      </ContextList>
    </ListView>
  )
}

/**
 * The key holds the organization as well as the user, because workspaces belong to one
 * organization. Without it, rows cached for the previous organization could show up after a
 * switch.
 */
export function WorkspaceList({ user, pendingId, onChoose, onBack }: ContextListsProps) {
  const t = useTranslations("ContextSwitcher")
  return (
    <ListView title={t("hint_workspace")} onBack={onBack}>
      <ContextList
        label={t("label_workspace")}
        listKey={["workspaces", user.uuid, user.organization.uuid]}
        fetchPage={fetchWorkspaces}
        activeId={user.workspace.uuid}
        pendingId={pendingId}
        onChoose={onChoose}
      >
        {({ name, icon }) => <WorkspaceIdentity name={name} icon={icon} />}
      </ContextList>
    </ListView>
  )
}

interface ListViewProps {
  readonly title: string
  readonly onBack: () => void
  readonly children: ReactNode
}

function ListView({ title, onBack, children }: ListViewProps) {
  const t = useTranslations("AccountMenu.navigation")
  return (
    <>
      <div className="flex shrink-0 items-center gap-2 px-2.5 pt-2 font-medium">
        <AccountMenuIconButton icon={IconArrowLeft} aria-label={t("back")} onClick={onBack} />
        {title}
      </div>
      {children}
    </>
  )
}
