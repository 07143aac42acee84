import { DesktopRpcs } from "#shared/desktop/rpc/DesktopRpcs.ts"
import { connectIpc } from "./connectIpc.ts"

/** The main view's runtime. Nothing answers it in a plain browser. */
export const ipc = connectIpc(DesktopRpcs)
