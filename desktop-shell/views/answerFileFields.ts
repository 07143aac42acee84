import type { ProtocolSession } from "../browser/Protocol.ts"
import type { FileRequest } from "../in-page/views/messages.ts"
import { ignore } from "../pages/PageTargets.ts"

/** Gives the paths that the user picks. */
type PickFiles = (request: FileRequest) => Promise<string[]>

/** A browser without windows has no dialog for files: the window around the view opens one. */
export function answerFileFields(session: ProtocolSession, pickFiles: PickFiles): void {
  const fill = async (backendNodeId: number, isMultiple: boolean): Promise<void> => {
    const { node } = await session.send("DOM.describeNode", { backendNodeId })
    const { attributes = [] } = node
    // Names and values take turns.
    const place = attributes.findIndex((name, index) => index % 2 === 0 && name === "accept")
    const accept = place === -1 ? "" : (attributes[place + 1] ?? "")
    const files = await pickFiles({ accept, isMultiple })
    if (files.length > 0) await session.send("DOM.setFileInputFiles", { files, backendNodeId })
  }
  session.on("Page.fileChooserOpened", ({ backendNodeId, mode }) => {
    if (backendNodeId === undefined) return
    fill(backendNodeId, mode === "selectMultiple").catch(ignore)
  })
  session.send("Page.setInterceptFileChooserDialog", { enabled: true }).catch(ignore)
}
