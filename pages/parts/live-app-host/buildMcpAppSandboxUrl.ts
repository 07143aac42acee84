import type { UiResource } from "#shared/service/integrations.ts"

/** The page that holds an app: on a host for it alone, with the policy that the app has asked for. */
export function buildMcpAppSandboxUrl(
  sandboxUrl: string | undefined,
  domain: string | undefined,
  csp: UiResource["csp"]
): string | undefined {
  const url = sandboxUrl === undefined ? null : URL.parse(sandboxUrl)
  // A name that is more than one label could lead to any other host.
  if (!url || !domain || !/^[a-z\d]([a-z\d-]{0,61}[a-z\d])?$/i.test(domain)) return undefined
  url.hostname = `${domain}.${url.hostname}`
  if (csp) url.searchParams.set("csp", JSON.stringify(csp))
  return url.href
}
