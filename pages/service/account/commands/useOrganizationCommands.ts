import { useMemo } from "react"
import type { AuthRpcs } from "#shared/desktop/account/rpc.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"

export interface OrganizationCommands {
  /** The sign-in's snapshot names the organizations then. */
  readonly list: () => void
  readonly select: (organizationId: string) => void
}

/** Moves a person who is signing in, or whose organization is gone, to an organization. */
export function useOrganizationCommands(): OrganizationCommands {
  const runtime = useRpcRuntime<typeof AuthRpcs>()
  return useMemo(() => {
    const report = (cause: unknown): void =>
      logFailure("Main did not hear of the choice of an organization", { cause })
    return {
      list: () => void runtime.command("auth.chooseOrganization").catch(report),
      select: (organizationId) =>
        void runtime.command("auth.selectOrganization", { organizationId }).catch(report)
    }
  }, [runtime])
}
