import { expect, it } from "vitest"
import type { LinkOutcome } from "#shared/desktop/navigation/rpc.ts"
import { openUri } from "./openUri.ts"
import type { LinkClickSource, UriCommands } from "./UriCommands.ts"

interface Desktop {
  readonly outcome?: LinkOutcome
  readonly isMissing?: boolean
  readonly isTakenByApp?: boolean
}

/** Everything that was asked of the desktop and told to usage events, in its order. */
function aDesktop({ outcome = "opened", isMissing = false, isTakenByApp = true }: Desktop) {
  // One list for requests and events, since the order between the two is part of what is checked.
  const log: string[] = []
  const note = <Answer>(entry: string, answer: Answer) => {
    log.push(entry)
    return answer
  }
  const commands: UriCommands = {
    workspace: null,
    home: null,
    canOpenFiles: true,
    // No module offers a command here, so openUri passes runModuleCommand and reaches its
    // fallback.
    listCommandsForUri: async () => [],
    listCommandsForAttachment: async () => [],
    executeCommand: async () => ({ type: "completed" }),
    openLink: async (_url, source) => note(`link ${source}`, outcome),
    openWebLinkInApp: async (_url, source) => note(`in app ${source}`, isTakenByApp),
    openWebLink: async () => note("web", outcome),
    // Not noted in the log: a missing file shows by the absence of a "link" entry.
    inspectFileLink: async () => (isMissing ? "missing" : "found"),
    trackOpenedInApp: () => note("tracked in app", undefined),
    trackOpened: (_source, target) => note(`tracked ${target}`, undefined),
    trackOpenFailure: (_source, error, target) => note(`failed ${error} ${target}`, undefined)
  }
  return { commands, log }
}

const issue = "https://linear.app/acme/issue/ENG-1"
/**
 * %23 is an encoded "#", which stays in the path; a bare one would start a fragment.
 */
const file = "file:///a/issue%2312.md"

// When the app declines the issue link, the log goes on from "in app chat" to "web". A web link
// opened by the fallback leaves no tracking entry, even when it fails.
it.each<
  Desktop & { url: string; source?: LinkClickSource; result: string; log: readonly string[] }
>([
  { url: issue, result: "external-app", log: ["in app chat", "tracked in app"] },
  { url: issue, isTakenByApp: false, result: "external", log: ["in app chat", "web"] },
  { url: issue, source: "new_tab", result: "external", log: ["web"] },
  { url: "https://a.test/", result: "external", log: ["web"] },
  { url: "https://a.test/", outcome: "failed", result: "error", log: ["web"] },
  { url: "mailto:a@b.test", result: "external-app", log: ["link chat", "tracked external_app"] },
  {
    url: "mailto:a@b.test",
    outcome: "no_application",
    result: "no-application",
    log: ["link chat", "failed no_application external_app"]
  },
  { url: file, isMissing: true, result: "missing-file", log: ["failed not_found none"] },
  {
    url: file,
    outcome: "failed",
    result: "launch-failed",
    log: ["link chat", "failed launch_failed none"]
  }
])(
  "opens $url from $source: $result",
  async ({ url, source = "chat_link", result, log, ...desktop }) => {
    const { commands, log: happened } = aDesktop(desktop)
    expect(await openUri({ commands, source, url: new URL(url) })).toBe(result)
    expect(happened).toEqual(log)
  }
)

it("opens no file whose place cannot be checked", async () => {
  // The desktop would answer "opened", so only the rejected check can cause the failure.
  const { commands, log } = aDesktop({})
  const url = new URL(file)
  const opening = {
    commands: { ...commands, inspectFileLink: fail },
    source: "chat_link",
    url
  } as const
  expect(await openUri(opening)).toBe("launch-failed")
  // The log has no "link" entry, which proves that openLink was not called after the rejection.
  expect(log).toEqual(["failed launch_failed none"])
})

const fail = () => Promise.reject(new Error("gone"))
