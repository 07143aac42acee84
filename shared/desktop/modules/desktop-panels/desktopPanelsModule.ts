import { RpcGroup } from "effect/rpc"
import { defineOskaModule } from "../OskaModule.ts"

/** Lets the agent see and open the tabs beside its conversation. It has no panel of its own. */
export const desktopPanelsModule = defineOskaModule({
  id: "desktop-panels",
  scopes: ["session"],
  rpc: RpcGroup.make(),
  panels: {},
  commands: {}
})
