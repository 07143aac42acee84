import { Option, Schema } from "effect"
import { ComputerAccess } from "#shared/desktop/computer-access/folderAccess.ts"
import type { ResumeRequest, SendRequest } from "#shared/records/chat/index.ts"

/** The connection on which the asker's computer waits, and what it shares. */
export type WayToComputer = ComputerAccess & { readonly requestId: string }

const decode = Schema.decodeUnknownOption(ComputerAccess)

/** Null when the request says nothing of a computer. */
export function readWayToComputer({
  computerAccess
}: Pick<SendRequest | ResumeRequest, "computerAccess">): WayToComputer | null {
  const access = Option.getOrNull(decode(computerAccess))
  return access?.requestId === undefined ? null : { ...access, requestId: access.requestId }
}
