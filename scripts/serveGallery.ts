import { fileURLToPath } from "node:url"
import { build, createServer, preview } from "vite"

const port = 5180
const path = "/base/design-system/gallery/"
const entry = fileURLToPath(
  new URL("../pages/base/design-system/gallery/start.tsx", import.meta.url)
)

export interface GalleryServer {
  readonly address: string
  readonly close: () => Promise<void>
}

/** The gallery of these files that runs already, or a new server for it. */
export async function serveGallery(): Promise<GalleryServer> {
  const origin = `http://localhost:${port}`
  // A server gives out only files of its own tree: one of another copy refuses this.
  const isRunning = await fetch(`${origin}/@fs${entry}`).then(
    (answer) => answer.ok,
    () => false
  )
  if (isRunning) return { address: origin + path, close: async () => {} }
  const server = await createServer({
    logLevel: "warn",
    // The next free one, when somebody else has it.
    server: { port, strictPort: false },
    // Without this the first visit finds the packages one by one and reloads each time.
    optimizeDeps: { entries: ["base/design-system/gallery/index.html"] }
  })
  await server.listen()
  const address = new URL(path, server.resolvedUrls?.local[0]).href
  return { address, close: () => server.close() }
}

/** Takes a minute to build, and then shows each section at once: for whoever looks at all of them. */
export async function serveBuiltGallery(): Promise<GalleryServer> {
  const outDir = fileURLToPath(new URL("../dist/gallery", import.meta.url))
  const input = fileURLToPath(new URL(`../pages${path}index.html`, import.meta.url))
  await build({
    logLevel: "error",
    build: { outDir, minify: false, reportCompressedSize: false, rolldownOptions: { input } }
  })
  const server = await preview({ build: { outDir }, preview: { port } })
  const address = new URL(path, server.resolvedUrls?.local[0]).href
  return { address, close: () => server.close() }
}
