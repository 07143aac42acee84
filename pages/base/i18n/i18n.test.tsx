/*
 * Checks in a browser that the user's language and time zone reach the rendered page. `speaking`
 * puts a bridge on `window` and has to run before `show`, whose first render already asks it for
 * the language. Each test passes a new loader function: `useI18nState` keeps its first state by
 * loader, so a shared one would bring the language of an earlier test.
 */
import { Suspense } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { expect, it, onTestFinished } from "vitest"
import { cdp, page } from "vitest/browser"
import type { I18nBridge } from "#shared/i18n/I18nBridge.ts"
import { useLocale, useTimeZone, useTranslations } from "./index.ts"
import { TranslationProvider } from "./TranslationProvider.tsx"
import { useI18nState, type MessageLoader } from "./useI18nState.ts"

it("starts in the user's language, and then follows it", async () => {
  const user = speaking("de-CH")
  show(async (locale) => textsOf(locale))
  await expect.element(page.getByText("Oska [de]")).toBeVisible()
  const { documentElement: root } = document
  user.changesTo("ar")
  await expect.poll(() => [root.lang, root.dir]).toEqual(["ar", "rtl"])
  user.changesTo("uk")
  await expect.element(page.getByText("Oska [uk]")).toBeVisible()
  await expect.poll(() => [root.lang, root.dir]).toEqual(["uk", "ltr"])
})

it("starts in English when nobody knows the language", async () => {
  // The failed question makes the hook load its default language, and later changes are still
  // heard.
  const user = speaking(Promise.reject(new Error("no answer")))
  show(async (locale) => textsOf(locale))
  await expect.element(page.getByText("Oska [en]")).toBeVisible()
  user.changesTo("fr")
  await expect.element(page.getByText("Oska [fr]")).toBeVisible()
})

it("shows the last of two quick changes, and stays where texts do not load", async () => {
  const user = speaking("en")
  // Holds French back until Italian is shown, so that the older change finishes last.
  const french = Promise.withResolvers<void>()
  const asked: string[] = []
  show(async (locale) => {
    asked.push(locale)
    if (locale === "fr") await french.promise
    if (locale === "ko") throw new Error("offline")
    return textsOf(locale)
  })
  await expect.element(page.getByText("Oska [en]")).toBeVisible()
  user.changesTo("fr")
  user.changesTo("it")
  await expect.element(page.getByText("Oska [it]")).toBeVisible()
  french.resolve()
  user.changesTo("ko")
  // Without this wait the next line could pass before Korean was even tried.
  await expect.poll(() => asked).toContain("ko")
  await expect.element(page.getByText("Oska [it]")).toBeVisible()
})

const travelTo = async (timezoneId: string) => {
  await cdp().send("Emulation.setTimezoneOverride", { timezoneId })
  // The provider reads the time zone again on focus or after a wake, so the override alone might
  // go unnoticed.
  dispatchEvent(new Event("focus"))
}

it("goes by the clocks of the place that its user has travelled to", async () => {
  speaking("en")
  show(async (locale) => textsOf(locale))
  onTestFinished(() => travelTo(""))
  for (const place of ["Asia/Tokyo", "America/Lima"]) {
    await travelTo(place)
    await expect.element(page.getByText(place)).toBeVisible()
  }
})

function textsOf(locale: string) {
  // Only the locale is filled in here. For "de" the text is "{appName} [de]", which the
  // translation turns into "Oska [de]".
  return { windowRecovery: { title: `{appName} [${locale}]` } }
}

/** What the main process tells pages of the user's language. */
function speaking(first: string | Promise<string>) {
  const listeners = new Set<(locale: string) => void>()
  let locale = Promise.resolve(first)
  // Keeps a rejected answer from being reported as unhandled before anybody asks. `getLocale`
  // still returns the promise that rejects.
  locale.catch(() => {})
  const bridge: I18nBridge = {
    getLocale: () => locale,
    onLocaleChange: (listener) => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    }
  }
  Object.assign(window, { __I18N__: bridge })
  return {
    changesTo(next: string) {
      // Replaced before the listeners are told, so that whoever asks from then on gets the new
      // language too.
      locale = Promise.resolve(next)
      for (const listener of listeners) listener(next)
    }
  }
}

function show(loader: MessageLoader): void {
  const container = document.body.appendChild(document.createElement("main"))
  const root = createRoot(container)
  onTestFinished(() => {
    root.unmount()
    container.remove()
  })
  // Renders before `show` returns, so the first question for the language has been asked by then.
  flushSync(() =>
    root.render(
      <Suspense>
        <Page loader={loader} />
      </Suspense>
    )
  )
}

function Page({ loader }: { readonly loader: MessageLoader }) {
  const state = useI18nState(loader)
  return (
    <TranslationProvider {...state}>
      <Title />
    </TranslationProvider>
  )
}

/**
 * Shows what the tests look for as text: the title with its language, and the name of the zone,
 * such as "Asia/Tokyo".
 */
function Title() {
  const t = useTranslations("windowRecovery")
  return (
    <>
      <h1 lang={useLocale()}>{t("title", { appName: "Oska" })}</h1>
      <time>{useTimeZone()}</time>
    </>
  )
}
