import { join, resolve } from "node:path"

/** Where the journeys of a run find the stand-ins, built, with certificates. A bench has only their sources. */
export const preparedStandIns = process.env["OSKA_PREPARED_STAND_INS"]

export const standIn = (name: "cloud" | "agent-runtime" | "reporter"): string =>
  preparedStandIns
    ? join(preparedStandIns, name, "start.js")
    : resolve("stand-ins", name, "start.ts")
