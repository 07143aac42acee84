import { IpcPortChannels, IpcPortMessages } from "#shared/desktop/rpc/index.ts"

/** Lets the page ask for a private port to the main process, and hands the port over. */
export function handOffIpcPort(): void {
  window.addEventListener("message", ({ source, data }) => {
    if (source === window && data === IpcPortMessages.REQUEST) {
      desktopShell.send(IpcPortChannels.CONNECT)
    }
  })
  desktopShell.on(IpcPortChannels.PORT, ({ ports: [port] }) => {
    if (port) window.postMessage(IpcPortMessages.PORT, location.origin, [port])
  })
}
