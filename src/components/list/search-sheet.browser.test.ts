/*
 * Drives the search sheet in a real browser through its list, its keyword and the user's choice.
 * The sheet gets its rows from a paged list, which it filters itself when given `textOf`, or from
 * a filtered list whose keyword goes to the fetch function. The tests type, scroll and tap as a
 * user would, then read the `.choice` rows back from the page. Open state and the `chosen` spy are
 * shared by the tests and reset before each one.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { defineComponent, h, reactive, ref } from 'vue'
import { useFilteredList } from '@/core/data/use-filtered-list'
import { type PagedList, type Paging, usePagedList } from '@/core/data/use-paged-list'
import { expectText, scrollToEnd, tap, wait } from '../../../tests/screen'
import SearchSheet from './search-sheet.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'
import '@/app/styles/page-elements.css'

interface Company {
  id: number
  name: string
}

const isOpen = ref(false)
const chosen = vi.fn()

beforeEach(() => {
  isOpen.value = true
  chosen.mockClear()
})

const names = () => Array.from(document.querySelectorAll('.choice'), (row) => row.textContent!.trim())
const search = page.getByPlaceholder('输入名称搜索')

/**
 * Mounts the sheet as a parent with `v-model` would: both update events write to the state that
 * the render function reads. `useList` is called inside the component's setup, where composables
 * can register watchers. `more` comes last, so it can override a prop.
 */
function show(useList: () => PagedList<Company>, filters = reactive({ keyword: '' }), more = {}) {
  return render(
    defineComponent(() => {
      const list = useList()
      return () =>
        h(
          SearchSheet<Company>,
          {
            title: '选择企业',
            list,
            show: isOpen.value,
            'onUpdate:show': (open: boolean) => (isOpen.value = open),
            keyword: filters.keyword,
            'onUpdate:keyword': (word: string) => (filters.keyword = word),
            onChoose: chosen,
            ...more,
          },
          { default: ({ row }: { row: Company }) => row.name },
        )
    }),
  )
}

it('searches all rows, including those of pages that have not loaded yet', async () => {
  const fetchPage = async ({ page, pageSize }: Paging) => ({
    total: 25,
    rows: Array.from({ length: Math.min(pageSize, 25 - (page - 1) * pageSize) }, (_, index) => {
      // Ids run on across pages and the last page is shorter. With a page size of 10, page 3 has
      // min(10, 25 - 20) = 5 rows, with the ids 21 to 25.
      const id = (page - 1) * pageSize + index + 1
      return { id, name: `A${id}号档口` }
    }),
  })
  show(() => usePagedList(fetchPage), undefined, {
    textOf: ({ name }: Company) => name,
    unmatchedText: '没有匹配的企业',
  })
  // Spaces around the keyword and its case must not matter: ' a24 ' finds A24号档口.
  await search.fill(' a24 ')
  await expect.poll(names).toEqual(['A24号档口'])
  await search.fill('B')
  await expectText('没有匹配的企业')

  await search.fill('a24')
  await tap('A24号档口')
  expect(chosen).toHaveBeenCalledWith({ id: 24, name: 'A24号档口' })
  expect(isOpen.value).toBe(false)
  // Opening the sheet again must not bring back the keyword of the last search.
  isOpen.value = true
  await expect.element(search).toHaveValue('')
})

it('shows further rows of a long list when the user scrolls', async () => {
  const rows = Array.from({ length: 130 }, (_, id) => ({ id, name: `${id}号` }))
  show(() => usePagedList(async () => rows), undefined, { textOf: ({ name }: Company) => name })
  await expect.poll(names).toContain('0号')
  expect(names()).not.toContain('129号')
  // Scrolls again at each attempt, since the rows added by one scroll move the end of the list
  // further down.
  await expect
    .poll(() => {
      scrollToEnd(document.querySelector('.choices')!)
      return names()
    })
    .toContain('129号')
})

it('shows the results for the newest keyword, though an earlier answer comes late', async () => {
  // Holds back each answer under its keyword, so that the test decides in which order they arrive.
  const answers = new Map<string, (rows: Company[]) => void>()
  const fetchPage = ({ keyword = '' }: Paging & { keyword?: string }) =>
    new Promise<Company[]>((resolve) => answers.set(keyword, resolve))
  const filters = reactive({ keyword: '' })
  show(() => useFilteredList(filters, fetchPage), filters)

  await expect.poll(() => answers.has('')).toBe(true)
  await search.fill('秦记')
  await expect.poll(() => answers.has('秦记')).toBe(true)
  await search.fill('青垄')
  await expect.poll(() => answers.has('青垄')).toBe(true)
  answers.get('青垄')!([{ id: 2, name: '青垄禾农产品' }])
  await expect.poll(names).toEqual(['青垄禾农产品'])
  answers.get('秦记')!([{ id: 1, name: '秦记蔬菜批发' }])
  // The expected rows are already on the page, so a poll would pass at once. The pause gives the
  // late answer time to replace them if it were not ignored.
  await wait(50)
  expect(names()).toEqual(['青垄禾农产品'])
})
