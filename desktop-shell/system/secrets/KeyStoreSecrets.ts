import { randomBytes } from "node:crypto"
import { NoKeychain, type Secrets } from "../../interface/System.ts"
import type { KeyStore } from "./KeyStore.ts"
import { openSealed, sealKeyBytes, sealText } from "./seal.ts"

/** The store holds one key, which seals the texts: many and long ones would be too much for it. */
export class KeyStoreSecrets implements Secrets {
  #store: KeyStore
  #key: Promise<Buffer> | undefined

  constructor(store: KeyStore) {
    this.#store = store
  }

  async isAvailable(): Promise<boolean> {
    return this.#loadKey().then(
      () => true,
      () => false
    )
  }

  async seal(text: string): Promise<Uint8Array> {
    return sealText(await this.#loadKey(), text)
  }

  async open(sealed: Uint8Array): Promise<string> {
    return openSealed(await this.#loadKey(), sealed)
  }

  /** Asked once: who keeps the key ring closed is not asked again until the next start. */
  #loadKey(): Promise<Buffer> {
    this.#key ??= readOrMakeKey(this.#store).catch((error: unknown) => {
      throw new NoKeychain(error)
    })
    return this.#key
  }
}

async function readOrMakeKey(store: KeyStore): Promise<Buffer> {
  const existing = await store.read()
  if (existing) return Buffer.from(existing, "base64")
  const key = randomBytes(sealKeyBytes)
  await store.write(key.toString("base64"))
  // A store that forgets the key would make every sealed text worthless.
  if ((await store.read()) !== key.toString("base64")) throw new Error("The key was not kept")
  return key
}
