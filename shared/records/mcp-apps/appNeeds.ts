import { z } from "zod"

const domains = z.array(z.string()).optional()

/** What the page of an app uses, as its server says. */
export const appNeeds = {
  /** What it may reach. Nothing else. */
  csp: z
    .object({
      connectDomains: domains,
      resourceDomains: domains,
      frameDomains: domains,
      baseUriDomains: domains
    })
    .optional(),
  /** Devices, by the protocol's names. */
  permissions: z.record(z.string(), z.object({})).optional()
}
