import type { LandingResult, NavigationRpcs } from "#shared/desktop/navigation/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"

/** The question takes no service, only the main process. */
const LANDING_TIMEOUT_MS = 3000

/** Asks where in an organization the person was last. Rejects when the main process cannot be asked. */
export async function enterOrganization(
  runtime: RpcRuntime<typeof NavigationRpcs>,
  organizationId: string
): Promise<LandingResult | "failed"> {
  const { promise: tooLate, resolve } = Promise.withResolvers<"failed">()
  const timer = setTimeout(() => resolve("failed"), LANDING_TIMEOUT_MS)
  const landing = runtime
    .command("landing.enterOrganization", { organizationId })
    .then((result) => (result.ok ? result.value : "failed"))
  try {
    return await Promise.race([landing, tooLate])
  } finally {
    clearTimeout(timer)
  }
}
