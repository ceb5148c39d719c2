import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import type { Attachment } from '@/api/uploads'
import { useControlChecks } from '@/core/form/control-checks'
import { setOnboardingStatus } from '@/core/session/onboarding-status'
import { keepFile } from '@/platform/files'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import FormRow from './form-row.vue'
import ImgPicker from './img-picker.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const phone = vi.hoisted(() => ({
  chooseImage: vi.fn(),
  chooseVideo: vi.fn(),
  previewImages: vi.fn(),
  previewVideo: vi.fn(),
}))
vi.mock('@/platform/media', () => phone)

const UPLOAD = 'app/common/oss/upload'
const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAAAAACw='

const items = ref<readonly Attachment[]>([])
const names = () => items.value.map(({ name }) => name)
const item = (ossId: number, url = `${PICTURE}#${ossId}`): Attachment => ({ ossId, url, name: `${ossId}.gif` })

const show = (props: object = {}) =>
  render(() =>
    h(ImgPicker, { ...props, modelValue: items.value, 'onUpdate:modelValue': (list) => (items.value = list) }),
  )

const adding = button('添加')
const retrying = button(/点击重试/)

beforeEach(() => {
  vi.clearAllMocks()
  items.value = []
  const content = new Blob(['pixels'], { type: 'image/jpeg' })
  phone.chooseImage.mockImplementation(async () => ({ tempFilePath: keepFile(content, '装车.jpg'), size: 6 }))
})

it('shows the progress of an upload, and adds the picture to the current list', async () => {
  const { once } = connectDemo('01')
  const late = lateAnswer()
  once(UPLOAD, late.answer)
  items.value = [item(1), item(2)]
  show()
  await tap(adding)
  await expectText('上传中50%')

  items.value = [item(2)]
  late.arrive()
  await expect.poll(names).toEqual(['2.gif', '装车.jpg'])
  const { ossId, url } = items.value[1]!
  expect(url).toContain(`/uploads/${ossId}/`)
})

it.each([
  { what: 'was lost on the way', happen: offline, says: '上传失败，请检查网络后重试' },
  {
    what: 'reached a busy back end',
    happen: async () => Response.json({ code: 500, msg: '系统繁忙，请稍后再试' }),
    says: '系统繁忙，请稍后再试',
  },
])('offers a retry for a picture that $what', async ({ happen, says }) => {
  const { once } = connectDemo('01')
  once(UPLOAD, happen)
  show({ max: 1 })
  await tap(adding)
  await expectText(says)
  expect(names()).toEqual([])

  once(UPLOAD, happen)
  await tap(retrying)
  await tap(retrying)
  await expect.poll(names).toEqual(['装车.jpg'])
  await expect.element(retrying).not.toBeInTheDocument()
  await expect.element(adding).not.toBeInTheDocument()
  expect(phone.chooseImage).toHaveBeenCalledOnce()
})

it('stops the form while an upload has failed, and says where', async () => {
  const answers: boolean[] = []
  const Form = defineComponent(() => {
    const areReady = useControlChecks()
    return () => [
      h(FormRow, { label: '现场照片' }, () => h(ImgPicker)),
      h('button', { onClick: () => answers.push(areReady()) }, '提交'),
    ]
  })
  const { once } = connectDemo('01')
  once(UPLOAD, offline)
  render(Form)
  await tap(adding)
  await expect.element(retrying).toBeVisible()
  await tap('提交')
  await expectText('「现场照片」有图片没有上传成功，请点它重试，或把它删除')

  await tap(retrying)
  await expect.element(retrying).not.toBeInTheDocument()
  await tap('提交')
  expect(answers).toEqual([false, true])
})

it.each([
  { what: 'an answer without identifier', happen: answering({ url: PICTURE }), says: '上传返回异常' },
  { what: 'a refusal', happen: async () => Response.json({ code: 500, msg: '文件过大' }), says: '文件过大' },
])('adds no picture after $what', async ({ happen, says }) => {
  const { once } = connectDemo('01')
  once(UPLOAD, happen)
  show()
  await tap(adding)
  await expectText(says)
  expect(names()).toEqual([])
  await expect.element(retrying).not.toBeInTheDocument()
})

it.each([
  { skipAuditCheck: false, added: [] },
  { skipAuditCheck: true, added: ['装车.jpg'] },
])('adds $added under review, with skipAuditCheck: $skipAuditCheck', async ({ skipAuditCheck, added }) => {
  connectDemo('11')
  setOnboardingStatus('0')
  show({ skipAuditCheck })
  await tap(adding)
  if (!skipAuditCheck) await tap(page.getByRole('dialog').getByRole('button').first())
  await expect.poll(names).toEqual(added)
})

it('shows no message after the user has left the form', async () => {
  const { once } = connectDemo('01')
  const late = lateAnswer()
  once(UPLOAD, late.answer)
  const { unmount } = show()
  await tap(adding)
  await expectText('上传中50%')
  await unmount()
  late.arrive()
  await expect.element(page.getByText('上传中')).not.toBeInTheDocument()
  expect(names()).toEqual([])
})

it.each([
  { size: 52_428_800, added: ['现场.mp4'] },
  { size: 52_428_801, added: [] },
])('adds $added from a video of $size bytes', async ({ size, added }) => {
  connectDemo('01')
  phone.chooseVideo.mockResolvedValue({ tempFilePath: keepFile(new Blob(['frames']), '现场.mp4'), size })
  show({ mediaType: 'video' })
  await tap(adding)
  if (!added.length) await expectText('视频不能超过 50MB，请裁剪后再试')
  await expect.poll(names).toEqual(added)
})

it('asks before it removes a picture, and then accepts another one', async () => {
  items.value = [item(1)]
  show({ max: 1 })
  await expect.element(adding).not.toBeInTheDocument()
  await tap('删除')
  await expectText('确认删除这张图片？')
  await tap('取消')
  expect(names()).toEqual(['1.gif'])

  await tap('删除')
  await tap('确定')
  await expect.element(adding).toBeVisible()
  expect(phone.previewImages).not.toHaveBeenCalled()
})

it('previews all pictures with a valid URL, starting with the tapped one', async () => {
  items.value = [item(1), item(2, ''), item(3, 'javascript:alert(1)'), item(4)]
  show()
  await tap('4.gif')
  expect(phone.previewImages).toHaveBeenCalledWith([`${PICTURE}#1`, `${PICTURE}#4`], `${PICTURE}#4`)
})

it('accepts pictures as attachments, and shows attached documents', async () => {
  connectDemo('01')
  items.value = [{ ossId: 1, url: '/uploads/1/a.pdf?v=2', name: '磅单.pdf' }]
  show({ mediaType: 'attachment' })
  await expectText('PDF')
  const large = { tempFilePath: keepFile(new Blob(['pixels']), '装车.jpg'), size: 10_485_761 }
  phone.chooseImage.mockResolvedValueOnce(large)
  for (const [choice, answer] of [
    ['选择文件', '当前端暂不支持选择文件'],
    ['拍照或选择图片', '单个文件不能超过10MB'],
  ] as const) {
    await tap(adding)
    await tap(choice)
    await expectText(answer)
  }
  expect(names()).toEqual(['磅单.pdf'])

  await tap(adding)
  await tap('拍照或选择图片')
  await expect.poll(names).toEqual(['磅单.pdf', '装车.jpg'])
  expect(items.value[1]!.size).toBe(6)
})
