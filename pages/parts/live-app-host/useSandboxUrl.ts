import { useMemo } from "react"
import type { UiResource } from "#shared/service/integrations.ts"
import { useClientEnv } from "../../service/account/index.ts"
import { buildMcpAppSandboxUrl } from "./buildMcpAppSandboxUrl.ts"

/** Absent where the app has no place of its own. */
export function useSandboxUrl(
  domain: string | undefined,
  csp: UiResource["csp"]
): string | undefined {
  const sandboxUrl = useClientEnv("WEB_SANDBOX_URL")
  return useMemo(() => buildMcpAppSandboxUrl(sandboxUrl, domain, csp), [sandboxUrl, domain, csp])
}
