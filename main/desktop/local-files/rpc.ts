/*
 * Answers two calls: one gives the address of a file, signed as a picture because no kind is
 * passed, the other the home folder's file URL with a slash at its end.
 */
import { Effect } from "effect"
import { homedir } from "node:os"
import { pathToFileURL } from "node:url"
import type { Session } from "#desktop-shell"
import { LocalFileRpcs } from "#shared/desktop/local-files/rpc.ts"
import { localFileUrl } from "./localFileUrl.ts"

export const localFileRpcs = (session: Pick<Session, "toPageURL">) =>
  LocalFileRpcs.toLayer({
    "codeLocal.signLocalPath": ({ absolutePath }) =>
      Effect.sync(() => localFileUrl(session, absolutePath)),
    "codeLocal.homeFolderUrl": () => Effect.sync(() => pathToFileURL(`${homedir()}/`).href)
  })
