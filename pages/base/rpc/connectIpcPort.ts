import { IpcPortMessages, toRpcPort, type RpcPort } from "#shared/desktop/rpc/index.ts"

const CONNECT_TIMEOUT_MS = 10_000

/** A new private port to the main process. The bridge script beside the page passes it on. */
export function connectIpcPort(): Promise<RpcPort> {
  return new Promise((resolve, reject) => {
    const stop = (): void => {
      clearTimeout(timer)
      window.removeEventListener("message", hear)
    }
    const hear = ({ source, data, ports: [port] }: MessageEvent<unknown>): void => {
      if (source !== window || data !== IpcPortMessages.PORT || !port) return
      stop()
      resolve(toRpcPort(port))
    }
    const timer = setTimeout(() => {
      stop()
      reject(new Error("Main gave no IPC port to this page"))
    }, CONNECT_TIMEOUT_MS)
    window.addEventListener("message", hear)
    window.postMessage(IpcPortMessages.REQUEST, location.origin)
  })
}
