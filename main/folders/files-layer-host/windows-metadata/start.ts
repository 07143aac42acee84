// A process that answers one question about Windows folders. The main process ends it.
import { parentPort } from "../../../../desktop-shell/helpers/parentPort.ts"
import { windowsNativeAddon } from "../../disk-access/index.ts"
import { answerMetadataQuery } from "./answerMetadataQuery.ts"
import type { WindowsMetadataQuery } from "./queryWindowsMetadata.ts"

const port = parentPort()
port.once("message", (query) => {
  port.post(answerMetadataQuery(windowsNativeAddon, query as WindowsMetadataQuery))
})
