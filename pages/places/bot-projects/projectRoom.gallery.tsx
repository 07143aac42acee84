/*
 * Lists the project room's gallery examples, each an ExampleRoom in a window frame. They differ in
 * the thread they open or in the procedure answers they replace through the change prop.
 */
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { ExampleRoom } from "./examples/ExampleRoom.tsx"

/**
 * Throws instead of answering, which makes the room draw its failed state.
 */
const refuse = () => {
  throw new Error("The service is away")
}

export default {
  title: "The room of a project",
  examples: {
    Room: { Example: () => <ExampleRoom />, frameHeight: 900, isWindow: true },
    "With a thread": {
      Example: () => <ExampleRoom threadId="plan" />,
      frameHeight: 700,
      isWindow: true
    },
    "Nothing yet": {
      Example: () => (
        <ExampleRoom change={{ "projects.room": () => ({ messages: [], olderCursor: null }) }} />
      ),
      frameHeight: 500,
      isWindow: true
    },
    "Can’t be loaded": {
      Example: () => <ExampleRoom change={{ "projects.room": refuse }} />,
      frameHeight: 400,
      isWindow: true
    }
  }
} satisfies GallerySection
