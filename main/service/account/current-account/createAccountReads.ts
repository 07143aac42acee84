import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import type { FeatureFlags } from "#shared/service/session.ts"

/** A service that takes longer counts as away, where somebody has been named before. */
const READ_LIMIT_MS = 1000

/** Who is signed in and where they are at work, as the service says. */
export interface ResolvedAccount {
  readonly identity: AccountIdentity
  /** Of their organization. */
  readonly featureFlags: FeatureFlags
}

export interface AccountReads {
  /**
   * Asks the service. Null when nobody is signed in, and when it can't be told. Patience is for what nobody waits
   * for: then a slow service isn't taken for one that is away.
   */
  readonly readAccount: (options?: {
    readonly isPatient?: boolean
  }) => Promise<ResolvedAccount | null>
  /** Whom the latest read names. It may still run; where it has failed, the last named one stands. */
  readonly readRecentAccount: () => Promise<ResolvedAccount | null>
  /** Whom a read has named last in this sign-in: all that is known while the service is away. */
  readonly readLastNamedAccount: () => ResolvedAccount | null
}

export interface AccountReadsOptions {
  /** Another one after every sign-in and change of the account; null while nobody is signed in. */
  readonly getVersion: () => string | null
  /** Fails when the service doesn't answer. */
  readonly askService: () => Promise<ResolvedAccount>
}

/** Tells whose data is asked for. Reads may overlap, and the account may change under them. */
export function createAccountReads({ getVersion, askService }: AccountReadsOptions): AccountReads {
  let count = 0
  let latest: Promise<ResolvedAccount | null> | null = null
  let lastNamed = { number: 0, version: "", account: null as ResolvedAccount | null }

  async function read(
    number: number,
    version: string,
    isPatient: boolean
  ): Promise<ResolvedAccount | null> {
    const answer = askService()
    const isLimited = !isPatient && readLastNamedAccount() !== null
    const account = await (isLimited ? withTimeout(READ_LIMIT_MS, answer) : answer).catch(
      () => null
    )
    if (account === null || getVersion() !== version) return null
    if (lastNamed.number < number) lastNamed = { number, version, account }
    return account
  }

  const readLastNamedAccount = (): ResolvedAccount | null =>
    lastNamed.version === getVersion() ? lastNamed.account : null

  return {
    readLastNamedAccount,

    async readAccount({ isPatient = false } = {}) {
      const version = getVersion()
      if (version === null) return null
      const reading = read(++count, version, isPatient)
      latest = reading
      const account = await reading
      if (latest === reading) latest = null
      return account
    },

    async readRecentAccount() {
      await latest
      return readLastNamedAccount()
    }
  }
}
