/*
 * Starts the gallery page from its address: reads the view, loads the messages of its language and
 * the sections it asks for, and draws once when everything is there. The direction and language
 * are set on the document before anything is awaited. The view is read a single time, so a changed
 * address shows only after a new load.
 */
import { createRoot } from "react-dom/client"
import { createLoadTranslations } from "#shared/i18n/createLoadTranslations.ts"
import { mergeMessages } from "#shared/i18n/messages.ts"
import english from "../../../catalogues/en.ts"
import moduleTexts from "../../../catalogues/modules.ts"
import { appTranslations } from "../../../catalogues/translations.ts"
import { TranslationProvider } from "../../i18n/index.ts"
import { SivoProvider } from "../provider/SivoProvider.tsx"
import { Gallery } from "./Gallery.tsx"
import { gallerySections } from "./gallerySections.ts"
import { readGalleryView } from "./galleryView.ts"
import { inventedLocale, inventLanguage } from "./inventLanguage.ts"
import "./gallery.css"

const view = readGalleryView(location.search)
/**
 * The provider needs one theme even where the address names none; the store around it never
 * changes and ignores `set`.
 */
const theme = view.theme ?? "system"
Object.assign(document.documentElement, { dir: view.dir, lang: view.locale })

// Also those that are still being written.
const loadMessages = createLoadTranslations(async () => english, {
  ...appTranslations,
  [inventedLocale]: async () => inventLanguage(mergeMessages(english, moduleTexts))
})
const messages = await loadMessages(view.locale)
/** How dates and numbers are written. English texts from the right stand for Arabic ones. */
const locale = view.locale === inventedLocale ? "en" : view.dir === "rtl" ? "ar" : view.locale

// A section that does not load must not take the others with it.
const wanted = [...gallerySections].filter(([name]) => !view.section || name === view.section)
/**
 * An unknown section name leaves `wanted` empty, and the gallery is drawn without sections.
 */
const loaded = await Promise.all(
  wanted.map(async ([name, load]) => {
    // A failure becomes a string in the section's place, so `Promise.all` does not reject and
    // `Gallery` receives the error beside the name.
    const section = await load().catch((error: unknown) => String(error))
    return [name, section] as const
  })
)
createRoot(document.getElementById("root")!).render(
  <TranslationProvider locale={locale} messages={messages}>
    <SivoProvider
      dir={view.dir}
      themeStore={{ subscribe: () => () => {}, get: () => theme, set: () => {} }}
    >
      <Gallery view={view} sections={loaded} />
    </SivoProvider>
  </TranslationProvider>
)
