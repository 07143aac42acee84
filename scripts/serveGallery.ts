import { createServer } from "vite"

const port = 5180

export interface GalleryServer {
  readonly address: string
  readonly close: () => Promise<void>
}

/** The gallery that runs already, or a new server for it. */
export async function serveGallery(): Promise<GalleryServer> {
  const address = `http://localhost:${port}/design-system/gallery/`
  const isRunning = await fetch(address).then(
    (answer) => answer.ok,
    () => false
  )
  if (isRunning) return { address, close: async () => {} }
  const server = await createServer({
    logLevel: "warn",
    server: { port, strictPort: true },
    // Without this the first visit finds the packages one by one and reloads each time.
    optimizeDeps: { entries: ["design-system/gallery/index.html"] }
  })
  await server.listen()
  return { address, close: () => server.close() }
}
