import type english from "../../catalogues/en.ts"

/** Lets the compiler know every key of every text. */
declare module "use-intl" {
  interface AppConfig {
    Messages: typeof english
  }
}
