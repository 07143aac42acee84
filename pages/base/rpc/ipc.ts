import { StartRpcs } from "#shared/desktop/rpc/StartRpcs.ts"
import { connectIpc } from "./connectIpc.ts"

/** The main view's runtime. Nothing answers it in a plain browser. */
export const ipc = connectIpc(
  StartRpcs,
  async () => (await import("#shared/desktop/rpc/DesktopRpcs.ts")).DesktopRpcs
)
