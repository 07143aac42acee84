import { Effect } from "effect"
import { homedir } from "node:os"
import { pathToFileURL } from "node:url"
import type { Session } from "#desktop-shell"
import { LocalFileRpcs } from "#shared/desktop/local-files/rpc.ts"
import { LOCAL_FILE_PROTOCOL_ORIGIN } from "./serveLocalFiles.ts"
import { signLocalPath } from "./signedLocalFiles.ts"

export const localFileRpcs = (session: Pick<Session, "toPageURL">) =>
  LocalFileRpcs.toLayer({
    "codeLocal.signLocalPath": ({ absolutePath }) =>
      Effect.sync(() =>
        session.toPageURL(`${LOCAL_FILE_PROTOCOL_ORIGIN}/?${signLocalPath(absolutePath)}`)
      ),
    "codeLocal.homeFolderUrl": () => Effect.sync(() => pathToFileURL(`${homedir()}/`).href)
  })
