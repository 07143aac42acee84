/*
 * Builds the two questions that tell whether an issuer can be reached: does its name resolve, and
 * does it answer a request. Failures become values here, since Effect.promise would turn a
 * rejection into a defect.
 */
import { Effect } from "effect"
import { lookup } from "node:dns/promises"
import type { Fetch } from "../../service-client/withHeadersDeadline.ts"
import { oidcFailureCauseFields } from "./oidcFailureCauseFields.ts"
import type { IssuerProbe, ProbeAnswer } from "./probeIssuer.ts"

export const makeIssuerProbe = (fetch: Fetch): IssuerProbe => ({
  resolves: (host) =>
    Effect.promise(() =>
      lookup(host).then(
        () => true,
        // These names lead to this machine, and no name server knows them.
        () => host.endsWith(".localhost")
      )
    ),
  ask: (url) =>
    Effect.promise(async (signal): Promise<ProbeAnswer> => {
      try {
        const response = await fetch(url, { signal })
        // The status is enough, so the body is given up unread.
        await response.body?.cancel()
        return { type: "response", status: response.status }
      } catch (error) {
        const { netError } = oidcFailureCauseFields(error)
        return { type: "failed", ...(typeof netError === "string" && { netError }) }
      }
    })
})
