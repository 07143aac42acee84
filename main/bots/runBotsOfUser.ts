import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { reportSkewTo } from "#shared/records/bots/readEach.ts"
import type { SettingsStore } from "../base/settings/index.ts"
import { getLogger } from "../base/telemetry/index.ts"
import type { CodeHost } from "../coding/code-backend/index.ts"
import {
  fetchForUser,
  type AccountReads,
  type TrpcClientOptions
} from "../service/account/index.ts"
import { createDesktopDadiVudClient, dadiVudCallFailure } from "./dadiVudClient.ts"
import { BotNotices, type BotNoticesOptions } from "./notices/BotNotices.ts"
import { openBotComputer } from "./passes/openBotComputer.ts"
import { readInstallation } from "./readInstallation.ts"
import { runDadiVud } from "./runDadiVud.ts"

const logger = getLogger("CodeLocal")

export interface BotSurroundings extends Pick<BotNoticesOptions, "mode" | "show" | "since"> {
  readonly service: Omit<TrpcClientOptions, "url">
  readonly settings: SettingsStore
  readonly coding: CodeHost
  readonly readAccount: AccountReads["readAccount"]
}

export async function runBotsOfUser(
  { service, settings, coding, readAccount, ...desktop }: BotSurroundings,
  user: AccountIdentity,
  signal: AbortSignal
): Promise<void> {
  reportSkewTo(({ value }) => logger.warn("Dadivud: a record could not be read", value))
  const installation = await readInstallation(settings)
  if (signal.aborted) return
  const fetch = fetchForUser({ fetch: service.fetch, user, readAccount, signal })
  const client = createDesktopDadiVudClient({ ...service, fetch })
  const notices = new BotNotices({ ...desktop, client })
  const stop = runDadiVud({
    client,
    user,
    notices,
    computer: openBotComputer({ ...installation, user, client, coding, readAccount, signal }),
    onError: (what, error) =>
      logger.warn(`Dadivud: ${what}`, { ...dadiVudCallFailure(error), error }),
    onReport: (line) => logger.info("Dadivud: local session report", { line })
  })
  signal.addEventListener("abort", () => {
    stop()
    notices.closeAll()
  })
}
