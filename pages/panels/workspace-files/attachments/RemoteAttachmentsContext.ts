import { createContext } from "react"
import type { RemoteAttachments } from "./attachmentSource.ts"

/** Null where nothing of the service can be read. */
export const RemoteAttachmentsContext = createContext<RemoteAttachments | null>(null)
