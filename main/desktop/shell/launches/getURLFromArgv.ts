import { FILE_PROTOCOL_SCHEME } from "../../../base/app/index.ts"

/** The link that the app was started with, or null. */
export function getURLFromArgv(argv: readonly string[]): string | null {
  return argv.find((argument) => argument.startsWith(`${FILE_PROTOCOL_SCHEME}:`)) ?? null
}
