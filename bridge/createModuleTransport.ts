import {
  OskaModuleChannels,
  portMessage,
  tabMessage,
  type OskaModuleTransport,
  type TabMessage
} from "#shared/desktop/modules/moduleTransport.ts"

/** Leads the page to the hosts of modules, and the main process to the page's panel tabs. */
export function createModuleTransport(): OskaModuleTransport {
  desktopShell.on(OskaModuleChannels.PORT, ({ data, ports: [port] }) => {
    if (port) window.postMessage(portMessage(data as string), location.origin, [port])
  })
  desktopShell.on(OskaModuleChannels.TAB_REQUEST, ({ data, ports: [port] }) => {
    if (port) window.postMessage(tabMessage(data as TabMessage), location.origin, [port])
  })
  return {
    async connect(connection) {
      await desktopShell.invoke(OskaModuleChannels.CONNECT, connection)
    }
  }
}
