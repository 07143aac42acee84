import type { Session } from "#desktop-shell"
import { LOCAL_FILE_PROTOCOL_ORIGIN } from "./serveLocalFiles.ts"
import { signLocalPath, type LocalFileKind } from "./signedLocalFiles.ts"

/** Where pages find the file at this path, until the app ends. */
export const localFileUrl = (
  session: Pick<Session, "toPageURL">,
  path: string,
  kind?: LocalFileKind
): string => session.toPageURL(`${LOCAL_FILE_PROTOCOL_ORIGIN}/?${signLocalPath(path, kind)}`)
