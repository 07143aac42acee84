/*
 * Chooses the key store by platform and wraps it in KeyStoreSecrets, so that sealing works alike
 * on each.
 */
import { join } from "node:path"
import type { Secrets } from "../../interface/System.ts"
import { KeyStoreSecrets } from "./KeyStoreSecrets.ts"
import { MacKeychain } from "./MacKeychain.ts"
import { SecretService } from "./SecretService.ts"
import { WindowsKeyFile } from "./WindowsKeyFile.ts"

/** `name` is what the user sees in the system's list of keys. */
export function createSecrets(name: string, userData: string): Secrets {
  if (process.platform === "darwin") return new KeyStoreSecrets(new MacKeychain(name))
  // The name plays no part here: the key is a file in the app's data folder.
  if (process.platform === "win32") {
    return new KeyStoreSecrets(new WindowsKeyFile(join(userData, "key")))
  }
  return new KeyStoreSecrets(new SecretService(name))
}
