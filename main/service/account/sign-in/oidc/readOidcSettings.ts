import { Effect, Option } from "effect"
import { getHomeDesktopConfig } from "../../getResolvedDesktopConfig.ts"
import { BUILD_HOME_SERVER } from "../../server/hostedService.ts"
import { readDesktopConfig } from "../../server/readDesktopConfig.ts"
import { classifyServerSignInConfig } from "../../server/serverCheck.ts"
import type { ServerOidcSettings } from "../../server/signInScope.ts"
import type { Fetch } from "../../service-client/withHeadersDeadline.ts"

/** Somebody looks at an empty form meanwhile. */
const ANSWER_TIMEOUT = "5 seconds"

/** None when the home server does not answer, null when it has no issuer that may be used. */
export const readOidcSettings = (
  fetch: Fetch
): Effect.Effect<Option.Option<ServerOidcSettings | null>> =>
  Effect.suspend(() => {
    const { wendleURL } = getHomeDesktopConfig()
    const { hostname } = new URL(BUILD_HOME_SERVER.wendleURL)
    return Effect.map(
      readDesktopConfig(fetch, wendleURL, ANSWER_TIMEOUT),
      Option.map(({ oidc }) => {
        const config = classifyServerSignInConfig(oidc, wendleURL, hostname)
        return config.status === "configured" ? config.oidc : null
      })
    )
  })
