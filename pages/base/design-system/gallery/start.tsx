import { createRoot } from "react-dom/client"
import { EnglishTexts } from "../../i18n/index.ts"
import { SivoProvider } from "../provider/SivoProvider.tsx"
import { Gallery } from "./Gallery.tsx"
import { gallerySections } from "./gallerySections.ts"
import { readGalleryView } from "./galleryView.ts"
import "./gallery.css"

const view = readGalleryView(location.search)
const theme = view.theme ?? "system"
document.documentElement.dir = view.dir

// A section that does not load must not take the others with it.
const wanted = [...gallerySections].filter(([name]) => !view.section || name === view.section)
const loaded = await Promise.all(
  wanted.map(async ([name, load]) => {
    const section = await load().catch((error: unknown) => String(error))
    return [name, section] as const
  })
)
createRoot(document.getElementById("root")!).render(
  <EnglishTexts locale={view.dir === "rtl" ? "ar" : "en"}>
    <SivoProvider
      dir={view.dir}
      themeStore={{ subscribe: () => () => {}, get: () => theme, set: () => {} }}
    >
      <Gallery view={view} sections={loaded} />
    </SivoProvider>
  </EnglishTexts>
)
