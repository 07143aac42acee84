import {
  isPortMessage,
  type OskaModuleConnection,
  type OskaModuleTransport
} from "#shared/desktop/modules/index.ts"
import { toRpcPort, type RpcPort } from "#shared/desktop/rpc/index.ts"

/** Counted from when the main process has accepted. */
const PORT_TIMEOUT_MS = 10_000

declare global {
  interface Window {
    /** Missing in a plain browser. */
    readonly oskaModuleTransport?: OskaModuleTransport
  }
}

/** A private port to the host of a module in a scope. */
export async function connectOskaModule({
  moduleId,
  scope
}: Omit<OskaModuleConnection, "connectionId">): Promise<RpcPort> {
  const transport = window.oskaModuleTransport
  if (!transport) throw new Error("Modules need the desktop app")
  const connectionId = crypto.randomUUID()
  const arrival = Promise.withResolvers<MessagePort>()
  const hear = ({ source, data, ports: [port] }: MessageEvent<unknown>): void => {
    if (source === window && port && isPortMessage(data, connectionId)) arrival.resolve(port)
  }
  let timer: ReturnType<typeof setTimeout> | undefined
  // The port may come before the answer.
  window.addEventListener("message", hear)
  try {
    await transport.connect({ connectionId, moduleId, scope })
    timer = setTimeout(
      () => arrival.reject(new Error("Main gave no port to this connection")),
      PORT_TIMEOUT_MS
    )
    return toRpcPort(await arrival.promise)
  } finally {
    clearTimeout(timer)
    window.removeEventListener("message", hear)
  }
}
