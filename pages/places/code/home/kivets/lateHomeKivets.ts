import { createLateComponent } from "../../../../base/design-system/index.ts"

const load = () => import("./HomeKivets.tsx")

/** Most messages at the home begin sessions. */
export const LateHomeKivetMenu = createLateComponent(async () => (await load()).HomeKivetMenu)
export const LateHomeKivetPortrait = createLateComponent(
  async () => (await load()).HomeKivetPortrait
)
