/** Who may show the sandbox. Any website could otherwise look into what an app has stored there. */
const window = "https://app.oska.localhost"

/** An origin, also for all hosts below one. Nothing that could end a directive or begin another. */
const source = /^(?:https|wss):\/\/(?:\*\.)?[a-z0-9-]+(?:\.[a-z0-9-]+)*(?::\d{1,5})?\/?$/i

/** The policy of an app's page: without a word of its server, it reaches nobody. */
export function sandboxPolicy(csp: string | null): string {
  const declared = readDeclared(csp)
  const from = (name: string): string => {
    const list = declared[name]
    return Array.isArray(list)
      ? list.filter((item) => typeof item === "string" && source.test(item)).join(" ")
      : ""
  }
  const resources = from("resourceDomains")
  return [
    "default-src 'none'",
    `script-src 'unsafe-inline' blob: ${resources}`,
    `style-src 'unsafe-inline' blob: ${resources}`,
    `img-src data: blob: ${resources}`,
    `font-src data: blob: ${resources}`,
    `media-src data: blob: ${resources}`,
    "worker-src blob:",
    `connect-src ${from("connectDomains") || "'none'"}`,
    `frame-src ${from("frameDomains") || "'none'"}`,
    `base-uri ${from("baseUriDomains") || "'none'"}`,
    "form-action 'none'",
    "object-src 'none'",
    `frame-ancestors ${window}`
  ]
    .map((directive) => directive.trim())
    .join("; ")
}

/**
 * The hosts that a policy names, for the browser's own list: by a mere hint of a page it would look up and
 * call any other, past the policy.
 */
export function connectionsOf(policy: string): string {
  const named = policy
    .split("; ")
    .filter((directive) => !directive.startsWith("frame-ancestors"))
    .flatMap((directive) => directive.split(" ").filter((part) => part.includes("://")))
    .map((source) => source.replace(/\/$/, ""))
    // A policy that allows a host's pages allows its sockets, too.
    .flatMap((source) => [source, source.replace(/^https:/, "wss:")])
  const patterns = Array.from(new Set(named), (source) => JSON.stringify(source))
  return `(${["response-origin", ...patterns].join(" ")})`
}

function readDeclared(csp: string | null): Readonly<Record<string, unknown>> {
  try {
    const declared: unknown = JSON.parse(csp ?? "{}")
    return typeof declared === "object" && declared !== null ? { ...declared } : {}
  } catch {
    return {}
  }
}
