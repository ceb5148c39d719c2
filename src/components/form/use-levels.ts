import { computed, reactive, ref, shallowReactive, shallowRef, watch } from 'vue'
import type { Id } from '@/core/format/id'

/** One choice on one of several levels, such as a province, a city or a district. */
export interface Choice<Self> {
  id: Id
  name: string
  /** The choices of the next level, or a function that fetches them. Absent if there is no next level. */
  below?: readonly Self[] | (() => Promise<readonly Self[]>)
}

/** What is chosen on each level, from the first one down. */
type Path<C> = readonly C[]

interface Level<C> {
  readonly state: 'loading' | 'failed' | 'end'
  readonly choices: readonly C[]
}

interface Options<C> {
  fetchFirst: () => Promise<readonly C[]>
  /**
   * Finds the form's value among `choices`, or the choice above it, such as its province. `path` is what was found on
   * the levels before.
   */
  findValue: (choices: readonly C[], path: Path<C>) => C | undefined
  /**
   * Text of the confirm button while something is missing, such as "请选择城市"; '' when `path` can be confirmed.
   * `hasEnded`: there is no further level below `path`.
   */
  missing: (path: Path<C>, hasEnded: boolean) => string
}

export interface Levels<C> extends Level<C> {
  /** The choices that lead to the form's value. */
  readonly valuePath: Path<C>
  /** What is chosen in the sheet. The same as `valuePath` until the user taps something. */
  readonly path: Path<C>
  readonly missing: string
  /** Something is chosen, but a further level is missing, both in the form's value and in the sheet. */
  readonly isUnfinished: boolean
  /** The state of the level below `valuePath`. Until that has loaded, `valuePath` may be incomplete. */
  readonly valueState: Level<C>['state']

  readonly isOpen: boolean
  /** Index of the level that the sheet shows. */
  readonly level: number
  /** How many levels the user can look at: those with a choice, and the next one, if any. */
  readonly count: number
  isLast(choice: C): boolean

  open(): void
  close(): void
  goTo(level: number): void
  choose(choice: C, level?: number): void
  /** Fetches the choices that are missing or have failed to load. */
  load(): void
  /** Forgets what was tapped. Call it when the form's value has changed. */
  reset(): void
}

const LOADING = { state: 'loading', choices: [] } as const
const FAILED = { state: 'failed', choices: [] } as const

/**
 * Lets the user choose level by level, such as province, city and district. `level-picker` is the sheet for it.
 *
 * A fetched level is stored with the choice above it. So a late answer can't appear below another choice.
 */
export function useLevels<C extends Choice<C>>({ fetchFirst, findValue, missing }: Options<C>): Levels<C> {
  const fetched = shallowReactive(new Map<Choice<C>['below'], Level<C>>())
  const tapped = shallowRef<Path<C>>()
  const shownLevel = ref<number>()
  const isOpen = ref(false)

  const valuePath = computed(() => {
    const path: C[] = []
    for (;;) {
      const next = findValue(levelBelow(path).choices, path)
      if (!next) return path
      path.push(next)
    }
  })
  const path = computed(() => tapped.value ?? valuePath.value)

  const count = computed(() => path.value.length + (hasEnded(path.value) ? 0 : 1))
  const level = computed(() => Math.min(shownLevel.value ?? Infinity, count.value - 1))
  const shown = computed(() => levelBelow(path.value.slice(0, level.value)))

  function sourceBelow(path: Path<C>) {
    return path.length ? path.at(-1)!.below : fetchFirst
  }

  function levelBelow(path: Path<C>): Level<C> {
    const source = sourceBelow(path)
    return typeof source === 'function' ? (fetched.get(source) ?? LOADING) : { state: 'end', choices: source ?? [] }
  }

  /** Whether there is no level below this choice. Also true once that level has been fetched and is empty. */
  function isLast({ below }: C) {
    const level = fetched.get(below)
    return !below || (level?.state === 'end' && !level.choices.length)
  }

  function hasEnded(path: Path<C>) {
    return path.length > 0 && isLast(path.at(-1)!)
  }

  function missingIn(path: Path<C>) {
    return missing(path, hasEnded(path))
  }

  async function fetchBelow(path: Path<C>) {
    const source = sourceBelow(path)
    if (typeof source !== 'function' || (fetched.get(source) ?? FAILED) !== FAILED) return
    fetched.set(source, LOADING)
    fetched.set(
      source,
      await source().then(
        (choices) => ({ state: 'end', choices }) as const,
        () => FAILED,
      ),
    )
  }

  function load() {
    void fetchBelow(valuePath.value)
    void fetchBelow(path.value)
  }
  watch(() => valuePath.value.at(-1), load)

  function open() {
    isOpen.value = true
    shownLevel.value = undefined
    load()
  }

  function choose(choice: C, at = level.value) {
    tapped.value = [...path.value.slice(0, at), choice]
    shownLevel.value = undefined
    load()
  }

  return reactive({
    valuePath,
    path,
    missing: computed(() => missingIn(path.value)),
    isUnfinished: computed(
      () =>
        path.value.length > 0 &&
        levelBelow(path.value).state !== 'loading' &&
        Boolean(missingIn(path.value) && missingIn(valuePath.value)),
    ),
    valueState: computed(() => levelBelow(valuePath.value).state),
    state: computed(() => shown.value.state),
    choices: computed(() => shown.value.choices),
    isOpen,
    level,
    count,
    isLast,
    open,
    close: () => (isOpen.value = false),
    goTo: (at: number) => (shownLevel.value = at),
    choose,
    load,
    reset: () => (tapped.value = undefined),
  }) as Levels<C>
}

export function textOf(path: readonly { name: string }[], separator = ' / '): string {
  return path.map(({ name }) => name).join(separator)
}

/**
 * Finds the choice for which `isMeant` returns true, or the one above it, such as its category. Call it in `findValue`
 * if all levels are loaded together.
 */
export function findWithin<C extends { below?: readonly C[] }>(
  choices: readonly C[],
  isMeant: (choice: C) => boolean,
): C | undefined {
  return choices.find((choice) => isMeant(choice) || findWithin(choice.below ?? [], isMeant))
}
