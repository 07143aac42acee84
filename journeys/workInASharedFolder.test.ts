/*
 * Has the assistant read and change files in a home folder, and checks the disk against what was
 * allowed, denied or undone. HomeFiles writes and reads the files from outside the app; FolderChat
 * types the requests and answers the prompts. A journey lays out its files first, then begins a
 * chat on one folder, and awaits words of the answer with `hears` before it looks at a change,
 * since the app makes it while the test runs on. Two journeys kill the main process with work
 * pending and go on after a new start.
 */
import { expect } from "vitest"
import { FolderChat, HomeFiles } from "./driver/FolderChat.ts"
import { journey } from "./driver/journey.ts"

/**
 * Paths relative to the folder, in the order in which `files.list` gives them. toEqual compares
 * the order too, so a further file has to stand at its right place here.
 */
const downloads = ["Küste.jpg", "plan.pdf", "tickets.pdf"]

function fillDownloads(files: HomeFiles): void {
  // The photo is written with 2023 and ends up in Downloads/2023. The other two have no year and
  // are offered for 2024, so that sorting needs two target folders.
  files.write("Downloads/Küste.jpg", "a photo", 2023)
  files.write("Downloads/plan.pdf", "a plan")
  files.write("Downloads/tickets.pdf", "two tickets")
}

journey(
  "share a folder, have it tidied as it is allowed, and take it back with one press",
  async ({ app }) => {
    const files = new HomeFiles(app)
    fillDownloads(files)
    const chat = await FolderChat.begin(app, "Downloads")
    await chat.ask("Sort this folder by year")
    await chat.prompt("Move 2 files from ~/Downloads to ~/Downloads/2024").waitFor()
    // Nothing moves while the question is open, not even the photo, which the prompt doesn't name.
    expect(files.list("Downloads")).toEqual(downloads)

    // The words go along with the refusal, and the assistant acts on them: it asks again, for
    // tickets.pdf alone.
    await chat.deny("Move 2 files", "Leave plan.pdf where it is")
    await chat.allow("Move “tickets.pdf”")
    await chat.hears("I have left plan.pdf where it was")
    const withoutPlan = ["2023/Küste.jpg", "2024/tickets.pdf", "plan.pdf"]
    expect(files.list("Downloads")).toEqual(withoutPlan)

    // One press brings back both moves, the photo's and the tickets'. The list is polled, so the
    // files may return a little after undo() has.
    await chat.undo()
    await expect.poll(() => files.list("Downloads")).toEqual(downloads)
    expect(files.read("Downloads/tickets.pdf")).toBe("two tickets")
  }
)

journey(
  "correct a word in ten notes: what has been written since is not undone",
  async ({ app }) => {
    const files = new HomeFiles(app)
    // Notes/0.md to Notes/9.md, so 3.md and 4.md below are two of the ten.
    const notes = Array.from({ length: 10 }, (_, place) => `Notes/${place}.md`)
    // The misspelling is meant: it has to match the word in the request.
    for (const note of notes) files.write(note, "We recieve it.\n")
    const chat = await FolderChat.begin(app, "Notes")
    await chat.ask('Replace "recieve" by "receive" in all notes')
    await chat.allow("Change 10 files in ~/Notes")
    await chat.hears("in 10 files")
    for (const note of notes) expect(files.read(note)).toBe("We receive it.\n")

    // Written by the test, past the app, so the file is no longer as the assistant left it.
    files.write("Notes/3.md", "We receive it on Monday.\n")
    await chat.undo()
    await chat.page.getByText("so nothing was undone").waitFor()
    await chat.page.getByText("~/Notes/3.md").waitFor()
    expect(files.read("Notes/3.md")).toBe("We receive it on Monday.\n")
    // Nobody has touched 4.md since, and it keeps the correction as well: one file changed later
    // stops the undo for the others too.
    expect(files.read("Notes/4.md")).toBe("We receive it.\n")
  }
)

journey(
  "let it read a protected file, and change one in a folder that the chat doesn't have",
  async ({ app }) => {
    const files = new HomeFiles(app)
    files.write("Site/.env", "PORT=8080\nPASSWORD=hushhush\n")
    files.write("Lists/shopping.txt", "eggs\n")
    const chat = await FolderChat.begin(app, "Site")
    await chat.ask("Which settings are in the .env?")
    // The file lies in the chat's own folder and still needs a permission to be read.
    await chat.allow("Let the assistant read ~/Site/.env?")
    await chat.hears("PORT, PASSWORD")
    await chat.ask('Add "milk" to ~/Lists/shopping.txt')
    // The chat was begun on ~/Site, so this prompt names the other folder.
    await chat.allow("Change “shopping.txt” in ~/Lists?")
    await chat.hears("“milk” is on the list")
    expect(files.read("Lists/shopping.txt")).toBe("eggs\nmilk\n")
  }
)

journey(
  "end the app while it asks: it asks again, and for what is there by then",
  async ({ app }) => {
    const files = new HomeFiles(app)
    files.write("Site/build/page.js", "1")
    files.write("Site/source.js", "1")
    const first = await FolderChat.begin(app, "Site")
    await first.ask("Delete the build folders")
    // The prompt is awaited and left unanswered, so that the kill comes while the deletion is
    // pending.
    await first.prompt("Delete “build” with 1 file from ~/Site").waitFor()
    // What the user did last may be lost with a process; what is older is not.
    await first.page.waitForTimeout(1000)
    await app.kill("main process")
    expect(files.list("Site")).toEqual(["build/page.js", "source.js"])

    // The chat from before the kill is to go on, so its page is wrapped by the constructor;
    // begin() is what opens a chat on a folder.
    await app.startSignedIn("--headless")
    const chat = new FolderChat(await app.window.page())
    await chat.prompt("Delete “build” with 1 file from ~/Site").waitFor()
    // More than the person has seen.
    files.write("Site/docs/build/guide.js", "1")
    // This permission covers what its prompt named, one file in ~/Site. The build folder that has
    // come since gets a question of its own.
    await chat.allow("Delete “build” with 1 file")
    await chat.allow("Delete “build” with 1 file from ~/Site/docs")
    await chat.hears("The build folders are gone")
    expect(files.list("Site")).toEqual(["source.js"])
  }
)

journey(
  "end the app when a change is allowed and not yet made: it says so at once, and asks anew",
  async ({ app }) => {
    const files = new HomeFiles(app)
    files.write("Lists/shopping.txt", "eggs\n")
    const first = await FolderChat.begin(app, "Lists")
    await first.ask('Add "milk" to shopping.txt')
    await first.prompt("Change “shopping.txt”").waitFor()
    const cloud = await app.cloud()
    // Set before the press, so that the permission is given and the change still isn't made: after
    // the kill the list reads “eggs” as before.
    await cloud.disturbBridge({ isSilent: true })
    await first.allow("Change “shopping.txt”")
    // The answer still runs and no longer waits for a permission: together these show that the
    // press has arrived.
    await first.page.getByRole("button", { name: "Stop the answer" }).waitFor()
    await first.page.getByText("Waits until you allow it").waitFor({ state: "hidden" })
    // The service has taken the permission by then.
    await first.page.waitForTimeout(2000)
    await app.kill("main process")

    // An empty setting ends the disturbance, as the second attempt has to reach the file.
    await cloud.disturbBridge({})
    await app.startSignedIn("--headless")
    const chat = new FolderChat(await app.window.page())
    await chat.page.getByText("The work on this computer was cut off").waitFor()
    expect(files.read("Lists/shopping.txt")).toBe("eggs\n")
    await chat.page.getByRole("button", { name: "Try again" }).click()
    // The permission from before the kill isn't used for the new attempt.
    await chat.allow("Change “shopping.txt”")
    await chat.hears("“milk” is on the list")
    expect(files.read("Lists/shopping.txt")).toBe("eggs\nmilk\n")
  }
)

journey(
  "choose for one chat what the assistant reads and does by itself: other chats change nothing there",
  async ({ app }) => {
    const files = new HomeFiles(app)
    files.write("Lists/shopping.txt", "eggs\n")
    files.write("Diary/today.txt", "rain\n")
    const chat = await FolderChat.begin(app, "Lists")
    const { page } = chat
    await chat.ask('Add "milk" to shopping.txt')
    await chat.allow("Change “shopping.txt”")
    await chat.hears("“milk” is on the list")

    // `chat` drives the page, not one conversation. From here its methods act on the new chat, and
    // after goBack() on the first one again.
    await page.keyboard.press("Control+N")
    await page.getByRole("heading", { name: /Nora/ }).waitFor()
    await chat.openFolders()
    await page.getByRole("radio", { name: "Do everything" }).click()
    await chat.closeMenu()
    await page.goBack()
    await chat.hears("“milk” is on the list")
    await chat.ask('Add "bread" to shopping.txt')
    // The prompt still comes: “Do everything” was chosen in the other chat and doesn't count here.
    await chat.allow("Change “shopping.txt”")
    await chat.hears("“bread” is on the list")

    await chat.openFolders()
    await page.getByRole("radio", { name: "Only added folders" }).click()
    await chat.closeMenu()
    await chat.ask('Add "sun" to ~/Diary/today.txt')
    // No prompt is answered this time. With this choice a file outside the added folders is
    // declined in the answer itself.
    await chat.hears("reads only in")
    expect(files.read("Diary/today.txt")).toBe("rain\n")
  }
)
