import type english from "#shared/i18n/catalogues/en.app.ts"

/** Lets the compiler know every key of every text. */
declare module "use-intl" {
  interface AppConfig {
    Messages: typeof english
  }
}
