import { use, useEffect, useState } from "react"
import type { I18nBridge } from "#shared/i18n/I18nBridge.ts"
import { DEFAULT_LOCALE, getDirection, getNormalizedLocale } from "#shared/i18n/locales.ts"
import type { Messages } from "#shared/i18n/messages.ts"

declare global {
  interface Window {
    readonly __I18N__: I18nBridge
  }
}

export type MessageLoader = (locale: string) => Promise<Messages>

export interface I18nState {
  readonly locale: string
  readonly messages: Messages
}

/** Suspends until the first texts are there, then follows the user's language, and the document with it. */
export function useI18nState(loader: MessageLoader): I18nState {
  const [state, setState] = useState(use(getInitState(loader)))
  useEffect(() => {
    let latest = 0
    const show = async (tag: string) => {
      const own = ++latest
      const next = await loadState(loader, tag)
      // Of two quick changes the last one wins, however long its texts take.
      if (own === latest) setState((shown) => (shown.locale === next.locale ? shown : next))
    }
    // What fails to load leaves the page in the language that it has.
    const follow = (tag: string) => void show(tag).catch(() => {})
    const { __I18N__: bridge } = window
    const unfollow = bridge.onLocaleChange(follow)
    // A change between the first question and this listener would be lost.
    bridge.getLocale().then(
      (tag) => latest === 0 && follow(tag),
      () => {}
    )
    return () => {
      latest++
      unfollow()
    }
  }, [loader])
  const { locale } = state
  useEffect(() => {
    Object.assign(document.documentElement, { lang: locale, dir: getDirection(locale) })
  }, [locale])
  return state
}

const initStates = new WeakMap<MessageLoader, Promise<I18nState>>()

/** The same promise for the same loader, so that a render that waited finds it again. */
function getInitState(loader: MessageLoader): Promise<I18nState> {
  const known = initStates.get(loader)
  if (known) return known
  const state = loadInitialState(loader)
  initStates.set(loader, state)
  return state
}

async function loadInitialState(loader: MessageLoader): Promise<I18nState> {
  const { __I18N__: bridge } = window
  try {
    return await loadState(loader, await bridge.getLocale())
  } catch {
    return loadState(loader, DEFAULT_LOCALE)
  }
}

async function loadState(loader: MessageLoader, tag: string): Promise<I18nState> {
  const locale = getNormalizedLocale(tag)
  return { locale, messages: await loader(locale) }
}
