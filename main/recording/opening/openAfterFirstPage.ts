import { Effect, Stream } from "effect"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { MainWindow, waitForFirstPage } from "../../desktop/shell/index.ts"
import { AuthService, CurrentAccount } from "../../service/account/index.ts"

const log = getLogger("recording")

/** Opens what nobody needs for the first page. Then it follows what happens around it. */
export const openAfterFirstPage = Effect.fnUntraced(function* <
  Part extends { readonly close: () => void }
>(open: () => Promise<Part>) {
  const { resolveAccount } = yield* CurrentAccount
  const { accountChanges, forgetWith, getSessionUnsafe, snapshots } = yield* AuthService
  const untilFirstPage = waitForFirstPage((yield* MainWindow).mainWindowState.window)
  let part: Part | null = null

  async function openPart(): Promise<Part> {
    await untilFirstPage()
    part = await open()
    return part
  }
  const opening = openPart()
  yield* Effect.addFinalizer(() => Effect.sync(() => part?.close()))

  const follow = <Value>(
    stream: Stream.Stream<Value>,
    act: (part: Part, value: Value) => unknown
  ) =>
    Effect.forkScoped(
      Stream.runForEach(stream, (value) =>
        Effect.promise(async () => {
          try {
            await act(await opening, value)
          } catch (error) {
            // One that fails must not leave the next key press unheard.
            log.error("What opened late could not follow", { error })
          }
        })
      )
    )

  /** Tells whose app it is, also while the service is away, and null at once when they sign out. */
  const followAccount = Effect.fnUntraced(function* (
    setIdentity: (part: Part, identity: AccountIdentity | null) => void
  ) {
    const signIns = snapshots.pipe(
      Stream.map(({ status }) => status === "signed_in"),
      Stream.changes,
      Stream.filter((isSignedIn) => isSignedIn)
    )
    yield* follow(Stream.merge(signIns, accountChanges), async (opened) => {
      const account = await resolveAccount()
      // Who has signed out meanwhile is not there any more.
      if (account && getSessionUnsafe()) setIdentity(opened, account.identity)
    })
    yield* forgetWith(Effect.sync(() => part && setIdentity(part, null)))
  })

  return { opening, current: () => part, follow, followAccount }
})
