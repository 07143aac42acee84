/*
 * Lists, for each program, the web addresses it can open and how to turn them into its own links.
 * matchWebAppLink tries the routes in order and takes the first target it gets; named groups of
 * the host and path patterns supply the values.
 */
import type { WebLinkApp } from "./matchWebAppLink.ts"
import { slackAppUrl } from "./slackAppUrl.ts"

/** The programs whose websites we know how to leave for them. */
export const webLinkApps: readonly WebLinkApp[] = [
  {
    id: "slack",
    name: "Slack",
    schemes: ["slack:"],
    routes: [
      {
        host: /app\.slack\.com/,
        path: /\/client\/(?<team>\w+)\/(?<channel>\w+)(?:\/.*)?/,
        target: ({ groups: { team = "", channel = "" } }) => {
          const url = slackAppUrl(team, { channel })
          return url && { _tag: "Ready", url }
        }
      },
      {
        host: /(?<workspace>[\w-]+)(?:\.enterprise)?\.slack\.com/,
        path: /\/archives\/(?<channel>\w+)(?:\/p(?<seconds>\d{10})(?<micros>\d{6}))?\/?/,
        // The host gives only the workspace's name, so the link waits for the team's id.
        // "p1612345678123456" becomes the message "1612345678.123456"; without that part, message
        // stays undefined and is left out.
        target: ({ url, groups: { workspace = "", channel = "", seconds, micros } }) => ({
          _tag: "Deferred",
          workspace,
          build: (team) =>
            slackAppUrl(team, {
              channel,
              message: seconds && `${seconds}.${micros}`,
              threadTs: url.searchParams.get("thread_ts") ?? undefined
            })
        })
      }
    ]
  },
  {
    id: "linear",
    name: "Linear",
    schemes: ["linear:"],
    routes: [
      {
        host: /linear\.app/,
        path: /\/(?<workspace>[\w-]+)\/(?:cycle|document|initiative|issue|project|team|view)\/.+/,
        website: { workspace: new Set(["changelog", "customers", "docs", "integrations"]) },
        target: ({ url: { pathname, search, hash } }) => ({
          _tag: "Ready",
          url: new URL(`linear:/${pathname}${search}${hash}`)
        })
      }
    ]
  }
]
