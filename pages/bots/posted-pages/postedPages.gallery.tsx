/*
 * Gallery examples of posted pages: a plain one, one that relies on the app's classes, one with
 * scripts, and one whose text never comes. The first three go through the whole path with a
 * sandbox, the last uses the bare frame.
 */
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { ExamplePage } from "./examples/ExamplePage.tsx"
import { HtmlPageFrame } from "./HtmlPageFrame.tsx"
import { HtmlSandboxProvider } from "./HtmlSandboxProvider.tsx"

/**
 * The title is part of the path, so a choice to run scripts in one example doesn't carry over to
 * another.
 */
const example = (title: string, html: string) => ({
  Example: () => (
    <div className="h-dvh">
      <ExamplePage path={`projects/regatta/${title}.html`} title={title} html={html} />
    </div>
  ),
  frameHeight: 320
})

const plain = `<!doctype html><title>Regatta</title><h1>Regatta</h1>
<p>August 14, at noon. <a href="https://harbour.example">The harbour</a></p>`
const withClasses = `<main class="grid gap-3 p-6"><h1 class="text-display-sm">Boats by class</h1>
<p class="text-muted">Sixty have signed up.</p>
<div class="flex gap-2"><b class="rounded-control bg-muted p-3">Dinghies: 20</b>
<b class="rounded-control bg-muted p-3">Keelboats: 40</b></div></main>`
/**
 * The `onclick` is enough to bring up the bar; the count stays as it is until scripts are on.
 */
const withScripts = `<p>Boats that have signed up: <output id="count">not counted yet</output></p>
<button onclick="document.querySelector('#count').value = 60">Count</button>`

/**
 * A blank page never says that it is ready, so the frame fails when its time is up.
 */
const Waiting = () => (
  <div className="h-dvh">
    <HtmlSandboxProvider baseUrl="about:blank">
      <HtmlPageFrame title="Regatta" page={null} theme={null} />
    </HtmlSandboxProvider>
  </div>
)

export default {
  title: "Pages that bots have written",
  examples: {
    Plain: example("Regatta", plain),
    "With our classes": example("Boats", withClasses),
    "With scripts": example("Count", withScripts),
    "Loading, then failed": { Example: Waiting, frameHeight: 200 }
  }
} satisfies GallerySection
