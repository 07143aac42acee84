import { useMutation } from "@tanstack/react-query"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Moves the person elsewhere; it fails when the person is still where they were. */
export type SwitchTo = (id: string) => Promise<unknown>

/** The same; false when the person wants to stay after all. */
export type SwitchToOrganization = (id: string) => Promise<boolean>

export function useSwitchOrganization(
  switchFn: SwitchToOrganization,
  onContextSwitchSuccess: () => void
) {
  const t = useTranslations("AccountMenu.navigation")
  return useMutation({
    mutationFn: ({ organizationUuid }: { readonly organizationUuid: string }) =>
      switchFn(organizationUuid),
    // Nobody waits for what follows: the page is rebuilt, which waits for this to end.
    onSuccess: (hasMoved) => {
      if (hasMoved) onContextSwitchSuccess()
    },
    onError: () => toast.error(t("trigger.switch_organization_error"))
  })
}

export interface WorkspaceSwitch {
  readonly workspaceId: string
  /** Where the person wants to go in the workspace. */
  readonly settingsUrl?: string
}

export function useSwitchWorkspace(
  switchFn: SwitchTo,
  onContextSwitchSuccess: (settingsUrl?: string) => void
) {
  const t = useTranslations("AccountMenu.navigation")
  return useMutation({
    mutationFn: ({ workspaceId }: WorkspaceSwitch) => switchFn(workspaceId),
    onSuccess: (_answer, { settingsUrl }) => {
      onContextSwitchSuccess(settingsUrl)
    },
    onError: () => toast.error(t("trigger.switch_workspace_error"))
  })
}
