import type { KivetList } from "#shared/service/bots/kivets.ts"

/** How many asks wait for the user, of all bots. What is said of one that can't be reached may be old. */
export const waitingOfKivets = ({ kivets }: Pick<KivetList, "kivets">): number =>
  kivets.reduce((sum, { status, waiting }) => sum + (status === "unavailable" ? 0 : waiting), 0)
