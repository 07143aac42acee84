import type { MessageToFilesLayer } from "#shared/desktop/files-layer/messages.ts"
import { createParentPortTransport, type HostPort } from "../calls/createParentPortTransport.ts"
import { createHostRequests } from "../calls/HostRequests.ts"
import { startFilesLayer, type FilesLayer } from "./startFilesLayer.ts"
import { stubUnavailableCodecModules } from "./stubUnavailableCodecModules.ts"

stubUnavailableCodecModules()

export interface MessagePort extends HostPort {
  readonly on: (event: "message", listener: (message: unknown) => void) => unknown
}

/** Answers the main process, until that ends this one. */
export function serveHost(port: MessagePort): void {
  const transport = createParentPortTransport(port)
  const host = createHostRequests(port)
  let filesLayer: Promise<FilesLayer> | null = null
  let lastChange: Promise<void> = Promise.resolve()
  /** Changes of the session wait for its start, and keep their order. */
  const change = (apply: (layer: FilesLayer) => unknown): void => {
    lastChange = runAfter(lastChange, apply)
  }

  async function runAfter(
    before: Promise<void>,
    apply: (layer: FilesLayer) => unknown
  ): Promise<void> {
    await before
    try {
      if (filesLayer !== null) await apply(await filesLayer)
    } catch (error) {
      // The host hears of it, and the next change is made all the same.
      void Promise.reject(error)
    }
  }

  port.on("message", (content) => {
    // The main process and this one are built together.
    const message = content as MessageToFilesLayer
    switch (message.kind) {
      case "ping":
        return port.post({ kind: "pong" })
      case "mcp":
        // What the user has changed before a call counts for it.
        return void lastChange.then(() => transport.receive(message.message))
      case "start":
        filesLayer ??= startFilesLayer({
          folderPath: message.folderPath,
          approvedProtectedFiles: message.approvedProtectedFiles,
          undoFolder: message.undoFolder,
          ...message.inputs,
          transport,
          host: host.requests
        })
        // Without a session there is nothing to serve: the host hears of it by the process's end.
        filesLayer.catch((error: unknown) =>
          queueMicrotask(() => {
            throw error
          })
        )
        return change(() => port.post({ kind: "started" }))
      case "approved_protected_files":
        return change((layer) => layer.setApprovedProtectedFiles(message.approvedProtectedFiles))
      case "authorized_folders":
        return change((layer) => layer.setAuthorizedFolders(message.folders))
      case "read_rules":
        return change((layer) => layer.setReadRules(message.rules))
      default:
        return host.receive(message)
    }
  })
}
