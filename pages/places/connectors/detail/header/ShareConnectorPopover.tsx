import { useMutation } from "@tanstack/react-query"
import type { Connector, IntegrationVisibility } from "#shared/records/connectors/Connector.ts"
import {
  IconShareUpRight,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuTrigger,
  toast
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { invalidateConnector } from "../../../../parts/connectors/index.ts"
import { useAuthenticatedSession } from "../../../../service/account/index.ts"
import { procedureUtils } from "../../../../service/query/index.ts"
import {
  useCanShareConnectorToOrg,
  useCanShareConnectorToWorkspace,
  useCanUnshareConnectorFromOrg,
  useCanUnshareConnectorFromWorkspace
} from "./useSharingRights.ts"

type SharingTarget = "org" | "workspace" | "private"

const targets: Readonly<Partial<Record<IntegrationVisibility, SharingTarget>>> = {
  ORG: "org",
  WORKSPACE: "workspace",
  PRIVATE: "private"
}

/** Chooses who else finds a connector. Only those see it who may change that. */
export function ShareConnectorPopover({ connector }: { readonly connector: Connector }) {
  const t = useTranslations("Shared.connectors.detail.sharing")
  const current = targets[connector.visibility]
  const allowed = useAllowedTargets(connector)
  const { share, isPending } = useShareConnector(connector)
  if (!current || allowed.size === 0) return null
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton size="sm" variant="ghost" icon={IconShareUpRight} isLoading={isPending}>
          {t("share")}
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="start" aria-label={t("title")}>
        <SivoDropdownMenuRadioGroup
          value={current}
          onValueChange={(target) => share(target as SharingTarget)}
        >
          {(["private", "workspace", "org"] as const).map((target) => (
            <SivoDropdownMenuRadioItem
              key={target}
              value={target}
              disabled={target !== current && !allowed.has(target)}
              description={t(`${target}_description`)}
            >
              {t(target)}
            </SivoDropdownMenuRadioItem>
          ))}
        </SivoDropdownMenuRadioGroup>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

function useAllowedTargets(connector: Connector): ReadonlySet<SharingTarget> {
  const { user, organization, workspace } = useAuthenticatedSession().session
  const userId = user.id
  const inOrg = { connector, userId, organizationId: organization.id }
  const inWorkspace = { connector, userId, workspaceId: workspace.id }
  const canShareToOrg = useCanShareConnectorToOrg(inOrg)
  const canUnshareFromOrg = useCanUnshareConnectorFromOrg(inOrg)
  const canShareToWorkspace = useCanShareConnectorToWorkspace(inWorkspace)
  const canUnshareFromWorkspace = useCanUnshareConnectorFromWorkspace(inWorkspace)
  const allowed = new Set<SharingTarget>()
  if (canShareToOrg) allowed.add("org")
  // It leaves the organization by the same way.
  if (canShareToWorkspace && (connector.visibility !== "ORG" || canUnshareFromOrg)) {
    allowed.add("workspace")
  }
  if (canUnshareFromOrg || canUnshareFromWorkspace) allowed.add("private")
  return allowed
}

function useShareConnector({ id: integrationId, visibility }: Connector) {
  const t = useTranslations("Shared.connectors.detail.sharing")
  const { integrations } = procedureUtils
  const options = {
    onSuccess: () => invalidateConnector(integrationId),
    onError: () => void toast.error(t("failed"))
  }
  const toOrg = useMutation(integrations.shareConnectorToOrganization.mutationOptions(options))
  const toWorkspace = useMutation(integrations.shareConnector.mutationOptions(options))
  const fromOrg = useMutation(
    integrations.unshareConnectorFromOrganization.mutationOptions(options)
  )
  const fromWorkspace = useMutation(integrations.unshareConnector.mutationOptions(options))
  const mutationTo = {
    org: toOrg,
    workspace: toWorkspace,
    private: visibility === "ORG" ? fromOrg : fromWorkspace
  }
  return {
    share: (target: SharingTarget) => {
      if (target !== targets[visibility]) mutationTo[target].mutate({ integrationId })
    },
    isPending: [toOrg, toWorkspace, fromOrg, fromWorkspace].some((mutation) => mutation.isPending)
  }
}
