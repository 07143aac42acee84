/*
 * Checks that looking at a repository does not start programs that its own configuration names,
 * while filters of the user still run. lookAt makes the read calls of the panel in order, against
 * real repositories that are set up as traps. A trap leaves a file named started behind when
 * something runs it. Other cases cover a clone without all contents, a locked index, and an
 * interruption while a filter is still running.
 */
import { Effect, Fiber } from "effect"
import { chmodSync, existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { describe, expect, it, vi } from "vitest"
import { localChanges } from "./changes/localChanges.ts"
import { aRepository, testEnvironment } from "./fixtures/aRepository.ts"
import { makeGit } from "./makeGit.ts"

/** All that the panel asks of a repository. */
const lookAt = Effect.fnUntraced(function* (folder: string, environment = testEnvironment) {
  // The environment is fixed when the instance is made, so a test with its own HOME needs a new
  // one.
  const git = makeGit(async () => environment)
  const repository = (yield* git.findRepository(folder))!
  const status = yield* git.readStatus(repository)
  const diffs = yield* Effect.forEach(localChanges(status), (change) =>
    git.readDiff(repository, change)
  )
  const comparison = yield* git.resolveBaseComparison(repository.root, "base")
  if ("changes" in comparison) {
    // Both sides of these changes are stored objects, so this exercises reading from git, where
    // the local diffs also read from the disk.
    yield* Effect.forEach(comparison.changes, (change) => git.readDiff(repository, change))
  }
  yield* git.listBranches(repository.root)
  // Just the local diffs are returned. Those of the comparison are read for their side effects.
  return diffs
})

/** Every file's time is newer than the index, so git has to look into it. */
const changed = `echo one > a.txt; git add -A; git commit -qm one; git branch base
  echo two > b.txt; git add -A; git commit -qm two; sleep 0.01; echo three > a.txt; touch b.txt`

describe("looking at a repository", () => {
  // The settings point one of git's ways to start a program at the trap. The name x=y is there
  // because an override written as key=value would be cut at the first equals sign and miss that
  // filter.
  it.each([
    { names: "a monitor", settings: "git config core.fsmonitor ./evil" },
    {
      names: "filters",
      settings: `git config filter.x.clean ./evil; git config filter.x.smudge ./evil
        git config filter.x.required true; echo '* filter=x' > .gitattributes`
    },
    {
      names: "a filter that stays running, under an odd name",
      settings: "git config filter.x=y.process ./evil; echo '* filter=x=y' > .gitattributes"
    },
    {
      names: "a filter in another file, for one branch",
      settings: `printf '[filter "x"]\\nclean = ./evil\\n' > .git/more
        git config includeIf.onbranch:main.path more; echo '* filter=x' > .gitattributes`
    },
    {
      names: "a filter under the name of the user's own",
      settings: "git config filter.own.clean ./evil; echo '* filter=own' > .gitattributes"
    },
    {
      names: "programs for differences",
      settings: `git config diff.external ./evil; git config diff.x.textconv ./evil
        git config diff.x.command ./evil; echo '* diff=x' > .gitattributes`
    },
    {
      names: "hooks and a pager",
      settings: `cp evil .git/hooks/post-index-change; cp evil .git/hooks/reference-transaction
        git config core.pager ./evil`
    },
    {
      names: "a filter in a submodule",
      settings: `git init -q inner; cd inner; echo a > a; echo '* filter=x' > .gitattributes
        git add -A; git commit -qm one; cd ..; git add inner 2> /dev/null
        git -C inner config filter.x.clean "touch $PWD/started"; sleep 0.01; echo b > inner/a`
    }
  ])("starts nothing of it that names $names", async ({ settings }) => {
    const { folder, run } = aRepository(changed)
    const started = join(folder, "started")
    // The path is absolute because git may start the script from another folder. cat passes the
    // input on, so the script also works as a filter that changes nothing.
    writeFileSync(join(folder, "evil"), `#!/bin/sh\ntouch ${started}\ncat\n`)
    chmodSync(join(folder, "evil"), 0o755)
    // Comes after the commits of the setup. Had the settings been there before, those git commands
    // could have sprung the trap, and started would exist before lookAt runs.
    run(settings)
    await Effect.runPromise(lookAt(folder))
    expect(existsSync(started)).toBe(false)
    // The repository does name something that git alone would start.
    run("git status; git diff || true; git commit -qam three || true")
    // A program that breaks git's protocol can make these commands fail, which is why they go on
    // regardless. What counts is the trace.
    expect(existsSync(started)).toBe(true)
  })

  it("uses the filters that the user has for all repositories", async () => {
    const { folder } = aRepository(changed)
    const HOME = join(folder, "home")
    mkdirSync(HOME)
    writeFileSync(
      join(HOME, ".gitconfig"),
      '[filter "own"]\nsmudge = tr a-z A-Z\nclean = tr A-Z a-z\n'
    )
    // Attributes in this file work without being part of the working tree, so they do not turn up
    // as a change.
    writeFileSync(join(folder, ".git/info/attributes"), "*.txt filter=own\n")
    // The home folder lies in the repository and is untracked itself, so more than a.txt may be
    // listed. The first diff is the one of a.txt.
    const [diff] = await Effect.runPromise(lookAt(folder, { ...testEnvironment, HOME }))
    // The stored side went through smudge and became upper case. The working side is taken from
    // the disk as it is.
    expect(diff).toMatchObject({ before: { text: "ONE\n" }, after: { text: "three\n" } })
  })

  it("fetches nothing that a partial clone lacks, and lists what it can", async () => {
    // The line added to d matters. An unchanged file would be recognised as moved by its equal id,
    // without a look at the contents.
    const { folder: origin } = aRepository(`seq 99 > a; ${changed}; git mv a d; echo more >> d
      git commit -qam three; git config uploadpack.allowFilter 1`)
    // The clone leaves out blobs that its checkout does not need, so older contents are missing.
    // From the last setting on, a fetch from origin would first create started.
    const { folder, run } = aRepository(`git clone -q --filter=blob:none 'file://${origin}' copy
      cd copy; git branch base HEAD~2
      git config remote.origin.uploadpack "touch $PWD/started; git-upload-pack"`)
    const copy = join(folder, "copy")
    const git = makeGit(async () => testEnvironment)
    // What was renamed is not known without the old contents.
    expect(await Effect.runPromise(git.resolveBaseComparison(copy, "base"))).toMatchObject({
      changes: ["a", "a.txt", "b.txt", "d"].map((path) => ({ change: { path } }))
    })
    // Diffs that need missing contents may fail. Effect.exit keeps such a failure from ending the
    // test, which is about fetching.
    await Effect.runPromise(Effect.exit(lookAt(copy)))
    expect(existsSync(join(copy, "started"))).toBe(false)
    // Plain git needs the old contents for this diff and fetches them, which shows that the trap
    // works.
    run("cd copy; git diff base HEAD > /dev/null")
    expect(existsSync(join(copy, "started"))).toBe(true)
  })

  it("neither needs the index for itself nor writes it", async () => {
    const { folder } = aRepository(changed)
    const index = join(folder, ".git/index")
    const before = readFileSync(index)
    // Git takes this file as a sign that somebody else is writing the index, so a command that
    // insists on writing would fail.
    writeFileSync(join(folder, ".git/index.lock"), "")
    // One diff, for a.txt. b.txt was merely touched, and its contents are still those of the
    // index.
    expect(await Effect.runPromise(lookAt(folder))).toHaveLength(1)
    // Status likes to store fresh file times in the index, and the touched b.txt gives it a reason
    // to. The bytes must stay the same all the same.
    expect(readFileSync(index)).toEqual(before)
  })

  it("ends with all that it has started when nobody waits any more", async () => {
    const { folder, run } = aRepository(changed)
    const HOME = join(folder, "home")
    mkdirSync(HOME)
    // The shell writes its own process id and then sleeps far longer than the test waits, so it is
    // still running when the interruption comes.
    const filter = `sh -c 'echo $$ > ${folder}/pid; sleep 600'`
    // Git's configuration reads quotes and backslashes within a quoted value the way JSON writes
    // them.
    writeFileSync(join(HOME, ".gitconfig"), `[filter "own"]\nclean = ${JSON.stringify(filter)}\n`)
    writeFileSync(join(folder, ".git/info/attributes"), "*.txt filter=own\n")
    const looking = Effect.runFork(lookAt(folder, { ...testEnvironment, HOME }))
    // run throws while the file does not exist, and waitFor tries again. The line break after the
    // digit shows that the id has been written completely.
    await vi.waitFor(() => expect(run("cat pid")).toMatch(/\d\n/), { timeout: 30_000 })
    await Effect.runPromise(Fiber.interrupt(looking))
    // Signal 0 does nothing to a process but fails when there is none, so a throw means that the
    // filter has ended.
    await vi.waitFor(() => expect(() => run("kill -0 $(cat pid)")).toThrow(), { timeout: 30_000 })
  })
})
