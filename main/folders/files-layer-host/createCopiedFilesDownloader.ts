/*
 * Reads the files one after another from storage into memory, under one byte budget that they
 * share. The first that doesn't complete ends the run with its outcome and an empty list, so a
 * caller never gets part of the files.
 */
import type { Session } from "#desktop-shell"
import type { ClientEnv } from "../../service/account/index.ts"
import { readFromStorage } from "../../service/storage-transfer/index.ts"
import { COPY_LIMITS } from "../files-layer/index.ts"
import type { Downloaded, FilesLayerHostOptions } from "./hostInterfaces.ts"

type Download = FilesLayerHostOptions["download"]

/** Fetches the files that a shell call copies into the user's folders: all of them, or none. */
export function createCopiedFilesDownloader({
  session,
  readClientEnv
}: {
  readonly session: Pick<Session, "fetch">
  readonly readClientEnv: () => Promise<ClientEnv>
}): Download {
  return async ({ files, signal }) => {
    const downloaded: Downloaded["files"][number][] = []
    let bytesLeft: number = COPY_LIMITS.maxTotalBytes
    for (const { path, url } of files) {
      const parts: Uint8Array[] = []
      const { type } = await readFromStorage(session, {
        url,
        maxBytes: Math.min(COPY_LIMITS.maxFileBytes, bytesLeft),
        readClientEnv,
        signal,
        onPart: (bytes) => parts.push(bytes)
      })
      if (type !== "completed") return { outcome: OUTCOMES[type], files: [] }
      const bytes = Buffer.concat(parts)
      // If the total were 100 bytes, a file of 60 would leave the next one 40, even where the
      // limit per file is higher.
      bytesLeft -= bytes.length
      downloaded.push({ path, bytes })
    }
    return { outcome: "completed", files: downloaded }
  }
}

/**
 * A bad status and a broken connection are the same to the caller.
 */
const OUTCOMES = {
  canceled: "canceled",
  refused: "refused",
  too_large: "too_large",
  http_error: "failed",
  network_error: "failed"
} as const
