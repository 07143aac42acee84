/*
 * Keeps the app's key in the desktop's key ring through the Secret Service on the session bus.
 * Each read or write opens a connection and a session of its own and closes them afterwards. Where
 * the service answers with a prompt instead of a result, answerOf shows it and waits for the
 * outcome.
 */
import { Bus, type BusObject } from "../bus/Bus.ts"
import type { KeyStore } from "./KeyStore.ts"

/** Session, parameters, value, content type. */
type Secret = [session: string, parameters: Buffer, value: Buffer, contentType: string]

/** The service's word for "none". */
const noObject = "/"

/** The key ring of a Linux desktop. It asks the user to unlock it when that is needed. */
export class SecretService implements KeyStore {
  #name: string

  constructor(name: string) {
    this.#name = name
  }

  read(): Promise<string | null> {
    return withSession(async (bus, session) => {
      // The same attribute is stored by write, which is how the item is found again.
      const attributes = { application: this.#name }
      const [unlocked, locked] = await bus.call<[string[], string[]]>(
        service,
        "SearchItems",
        "a{ss}",
        [attributes]
      )
      // Unlocked items come first, as they need no question to the user. If nothing matches at
      // all, there is no item and the result is null.
      const [item] = unlocked.length > 0 ? unlocked : await unlock(bus, locked)
      if (!item) return null
      const [secret] = await bus.call<[Secret]>(at(item, "Item"), "GetSecret", "o", [session])
      return secret[2].toString()
    })
  }

  write(key: string): Promise<void> {
    return withSession(async (bus, session) => {
      const collection = await openDefaultCollection(bus)
      const properties = {
        "org.freedesktop.Secret.Item.Label": bus.variant("s", this.#name),
        "org.freedesktop.Secret.Item.Attributes": bus.variant("a{ss}", { application: this.#name })
      }
      const secret: Secret = [session, Buffer.alloc(0), Buffer.from(key), "text/plain"]
      // The final true replaces an item with the same attributes, so writing again leaves no
      // second key.
      const [, prompt] = await bus.call<[string, string]>(
        at(collection, "Collection"),
        "CreateItem",
        "a{sv}(oayays)b",
        [properties, secret, true]
      )
      await answerOf(bus, prompt)
    })
  }
}

const service = at("/org/freedesktop/secrets", "Service")

function at(path: string, kind: "Service" | "Collection" | "Item" | "Prompt"): BusObject {
  return {
    destination: "org.freedesktop.secrets",
    path,
    interface: `org.freedesktop.Secret.${kind}`
  }
}

/** The secret goes as it is over the bus, which belongs to the user as the key ring does. */
async function withSession<Result>(
  work: (bus: Bus, session: string) => Promise<Result>
): Promise<Result> {
  const bus = await Bus.connect("session")
  try {
    const request = ["plain", bus.variant("s", "")]
    const [, session] = await bus.call<[unknown, string]>(service, "OpenSession", "sv", request)
    return await work(bus, session)
  } finally {
    // Also runs when the work fails, or when the user dismisses a prompt.
    bus.disconnect()
  }
}

async function openDefaultCollection(bus: Bus): Promise<string> {
  const [existing] = await bus.call<[string]>(service, "ReadAlias", "s", ["default"])
  // An alias without a collection gives "/", and only then is one created.
  if (existing !== noObject) {
    await unlock(bus, [existing])
    return existing
  }
  const properties = { "org.freedesktop.Secret.Collection.Label": bus.variant("s", "Default") }
  const [created, prompt] = await bus.call<[string, string]>(
    service,
    "CreateCollection",
    "a{sv}s",
    [properties, "default"]
  )
  // A creation that needs the user's consent returns "/" for now; the path of the collection then
  // comes as the result of the prompt.
  return created === noObject ? ((await answerOf(bus, prompt)) as string) : created
}

/**
 * Returns the paths that are open afterwards, from the reply itself or, if the user had to be
 * asked, from the prompt.
 */
async function unlock(bus: Bus, paths: readonly string[]): Promise<string[]> {
  const [unlocked, prompt] = await bus.call<[string[], string]>(service, "Unlock", "ao", [paths])
  return prompt === noObject ? unlocked : ((await answerOf(bus, prompt)) as string[])
}

/** Lets the service ask the user, however long that takes. */
async function answerOf(bus: Bus, prompt: string): Promise<unknown> {
  if (prompt === noObject) return null
  const { promise, resolve, reject } = Promise.withResolvers<unknown>()
  const object = at(prompt, "Prompt")
  // Listening must begin before the prompt is shown, or a quick answer could be missed.
  await bus.listen(object, "Completed", (isDismissed: boolean, result: unknown) => {
    if (isDismissed) reject(new Error("The user did not open the key ring"))
    else resolve(result)
  })
  // Waiting for both lets a failed Prompt call reject at once, where the signal alone might never
  // come.
  const [answer] = await Promise.all([promise, bus.call(object, "Prompt", "s", [""])])
  return answer
}
