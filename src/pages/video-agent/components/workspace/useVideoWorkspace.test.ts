/*
 * Runs the composable against a small server made of `revision`, `texts` and `lost`. The mocked
 * load reads these variables through `stored`, and the mocked edit writes them through
 * `writeElsewhere` if the edit expects the current revision. Before a test, the data is reset and
 * the workspace opened, so the test begins with `asset:1` selected at revision 3. It then acts as
 * the user through `desk`, or as a second phone by changing the server's data directly.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, nextTick, shallowRef } from 'vue'
import { setLocalePreference } from '@/locales/translate'
import type { VideoProject } from '@/services/videoAgentRecords'
import {
  editVideoProject,
  getVideoWorkspace,
  readVideoWorkspace,
  type VideoProjectEdit,
} from '@/services/videoWorkspace'
import type { VideoEditTarget } from '../../records'
import { useVideoWorkspace } from './useVideoWorkspace'

// The real module is spread first, so `readVideoWorkspace` still parses the data, and just the two
// functions that send requests are replaced.
vi.mock('@/services/videoWorkspace', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  getVideoWorkspace: vi.fn<typeof getVideoWorkspace>(),
  editVideoProject: vi.fn<typeof editVideoProject>(),
}))

/** The server's data, which two phones may change. */
let revision: number
/**
 * Keyed by item type and not by id, so both shots share the texts under `shot`.
 */
let texts: Record<string, Record<string, string>>
/**
 * Keys such as `asset:1` of items that `stored` leaves out, as if they had been removed from the
 * film.
 */
let lost: string[]
/**
 * Keeps the order of the keys, so `look` is the second field of the asset. The save test relies on
 * this index.
 */
const fieldsOf = (id: string) =>
  Object.entries(texts[id]!).map(([key, value]) => ({ key, label: key, value }))
/**
 * Reads `revision` when called, so call it after a write to get the new number. Each call returns
 * a new object, which a `shallowRef` needs to notice a change.
 */
const projectNow = () =>
  ({ project_id: 'p', current_revision: revision, status: 'active' }) as VideoProject
/**
 * The asset comes last, so selecting it on opening can't result from merely taking the first item.
 * The second shot is locked although the workspace itself is editable.
 */
const stored = () =>
  readVideoWorkspace({
    revision,
    editable: true,
    items: [
      { type: 'direction', id: '1', title: 'Before sunrise' },
      { type: 'shot', id: '1', title: 'The kettle', fields: fieldsOf('shot') },
      { type: 'shot', id: '2', title: 'The door', fields: fieldsOf('shot'), editable: false },
      { type: 'asset', id: '1', title: 'Mother', fields: fieldsOf('asset') },
    ].filter(({ type, id }) => !lost.includes(`${type}:${id}`)),
  })
/**
 * Also applies the edits of the desk itself: a save that expects revision 3 leaves the server at
 * 4. It writes to the asset's texts, whatever the target.
 */
const writeElsewhere = (change: Record<string, string>) => {
  revision++
  Object.assign(texts.asset!, change)
}

/**
 * Refused edits are recorded here too, as the default mock adds an edit before it compares the
 * revisions.
 */
const sent: VideoProjectEdit[] = []
const edits = vi.mocked(editVideoProject)
const loads = vi.mocked(getVideoWorkspace)
const project = shallowRef<VideoProject | null>(null)
let scope = effectScope()
let desk: ReturnType<typeof useVideoWorkspace>

// `mockReset` also removes one-time answers that an earlier test left unused. The project has to
// be set before `open`, because `load` requests nothing without a project id.
beforeEach(async () => {
  setLocalePreference('en')
  revision = 3
  texts = { asset: { nameZh: 'Mother', look: 'A blue coat' }, shot: { title: 'The kettle' } }
  lost = []
  sent.length = 0
  loads.mockReset().mockImplementation(async () => stored())
  edits.mockReset().mockImplementation(async (_id, edit) => {
    sent.push(edit)
    if (edit.expected_revision !== revision) return { status: 40900, msg: 'Changed', data: {} }
    writeElsewhere(edit.changes)
    return {
      status: 20000,
      data: { project: projectNow(), affected: { requires_design: true } },
    }
  })
  project.value = projectNow()
  // The composable's watchers need an owner outside a component. Stopping the scope after a test
  // keeps them from reacting when the next test replaces the shared `project`.
  scope = effectScope()
  desk = scope.run(() => useVideoWorkspace(project))!
  await desk.open()
})
afterEach(() => scope.stop())

const selectedKey = () =>
  desk.selected.value && `${desk.selected.value.type}:${desk.selected.value.id}`
/**
 * `startEdit` copies the item's texts into the draft. A look other than "A blue coat" then differs
 * from the baseline and makes the draft dirty.
 */
const write = (look: string) => {
  desk.startEdit()
  desk.draft.value.look = look
}

// The workspace is already open, so each row opens it a second time. Without a target the first
// asset is chosen. Shot 9 isn't found even after a successful load, so the earlier selection stays
// and a notice explains why.
it.each<{ target?: VideoEditTarget; selected: string; editing: boolean; error?: string }>([
  { target: undefined, selected: 'asset:1', editing: false },
  { target: { type: 'shot', id: '1', edit: true }, selected: 'shot:1', editing: true },
  { target: { type: 'shot', id: '2', edit: true }, selected: 'shot:2', editing: false }, // locked
  {
    target: { type: 'shot', id: '9' },
    selected: 'asset:1',
    editing: false,
    error: 'This item changed. Select the current version in the project.',
  },
])(
  'asked to open $target, selects $selected',
  async ({ target, selected, editing, error = '' }) => {
    await desk.open(target)
    expect([selectedKey(), desk.tab.value]).toEqual([selected, selected.split(':')[0]])
    expect(desk.editing.value).toBe(editing)
    expect(desk.error.value).toBe(error)
  },
)

describe('unsaved text', () => {
  // Each row is a way to leave the edited item, with part of the reason that must be shown. The
  // taps are functions because `desk` doesn't exist until `beforeEach` has run.
  it.each([
    ['another card', () => desk.open({ type: 'shot', id: '1', edit: true }), /Save this change/],
    ['another item', () => desk.choose(desk.items.value[0]), /Save this change/],
    ['another tab', () => desk.chooseTab('shot'), /Save your changes/],
    ['the close button', () => desk.close(), /unsaved/],
  ])('stays when %s is tapped', async (_, tap, reason) => {
    write('A red coat')
    await tap()
    expect(desk.draft.value.look).toBe('A red coat')
    expect([desk.visible.value, selectedKey()]).toEqual([true, 'asset:1'])
    expect(desk.error.value).toMatch(reason)
    // Typing the original text again makes the draft equal to the baseline, so closing is allowed
    // without cancelling the edit.
    desk.draft.value.look = 'A blue coat'
    expect([desk.dirty.value, desk.close()]).toEqual([false, true])
  })

  it('can still be read and discarded if its item was removed from the film', async () => {
    write('A red coat')
    lost = ['asset:1']
    // The new status changes the text that the second watcher compares, so the visible workspace
    // reloads. That watcher runs after a tick, and the load ends later still, when the items drop
    // from four to three.
    project.value = { ...projectNow(), status: 'generating' }
    await nextTick()
    await vi.waitUntil(() => desk.items.value.length === 3)
    // The key is no longer among the items, so `selected` falls back to the item kept in `edited`.
    expect([selectedKey(), desk.draft.value.look]).toEqual(['asset:1', 'A red coat'])
    desk.cancelEdit()
    expect(desk.close()).toBe(true)
  })
})

it('saves only the changed fields, and then shows the new text', async () => {
  write('A red coat')
  expect(await desk.save()).toEqual({ requires_design: true })
  // The draft holds `nameZh` as well, but it equals the baseline and so isn't sent.
  expect(sent).toMatchObject([
    { target_type: 'asset', target_id: '1', expected_revision: 3, changes: { look: 'A red coat' } },
  ])
  expect(project.value?.current_revision).toBe(4)
  // `save` waits for the reload before it resolves, so the new text is already in the second
  // field, `look`.
  expect([desk.editing.value, desk.fields.value[1]?.value]).toEqual([false, 'A red coat'])
})

describe('a failed save', () => {
  it('keeps its request id when repeated, and gets a new one if the text has changed', async () => {
    // Fails without changing the server's data. The revision is still 3 after the reload, so the
    // message tells of the failed save and not of a change elsewhere.
    const cut = async (_id: string, edit: VideoProjectEdit) => {
      sent.push(edit)
      throw new TypeError('cut')
    }
    edits.mockImplementationOnce(cut).mockImplementationOnce(cut).mockImplementationOnce(cut)
    write('A red coat')
    await desk.save()
    expect(desk.error.value).toBe('Could not save. Please try again.')
    await desk.save()
    desk.draft.value.look = 'No coat'
    await desk.save()
    // The id depends on the content of the edit: "A red coat" twice gives one id, and "No coat"
    // gives another.
    const [first, second, third] = sent.map(({ request_id }) => request_id)
    expect(first).toMatch(/^edit-\d+-[0-9a-z]{10}$/)
    expect([second === first, third === first]).toEqual([true, false])
    expect(desk.conflicts.value).toEqual([])
  })

  it('whose response was lost is applied only once, and brings back no older project', async () => {
    const apply = edits.getMockImplementation()!
    let first: Awaited<ReturnType<typeof apply>> | undefined
    // The first call applies the edit and then loses the answer, so the server is at revision 4
    // while the user sees a failure. A repeat with the same id gets the kept answer and writes
    // nothing.
    edits.mockImplementation(async (id, edit) => {
      if (first && edit.request_id === sent[0]?.request_id) return first
      first = await apply(id, edit)
      throw new TypeError('cut')
    })
    write('A red coat')
    await desk.save()
    // The reload brings back "A red coat" as the server's text. It differs from the baseline but
    // equals the draft, so it is no conflict.
    expect([desk.conflicts.value, desk.draft.value.look]).toEqual([[], 'A red coat'])
    writeElsewhere({ nameZh: 'Ana' })
    project.value = projectNow()
    // The repeated answer carries the project at revision 4, which must not replace the current
    // one at 5. The request id is unchanged although the expected revision has moved on, because
    // the id isn't derived from it.
    expect(await desk.save()).toBeTruthy()
    expect([sent.length, project.value.current_revision]).toEqual([1, 5])
    expect(texts.asset).toEqual({ nameZh: 'Ana', look: 'A red coat' })
  })

  // In all three rows the server moves from revision 3 to 4, so the first save is refused. A
  // conflict needs the same field with a text that differs from both the baseline and the draft.
  it.each<{ elsewhere: Record<string, string>; conflicts: string[]; error: RegExp }>([
    { elsewhere: { look: 'A green coat' }, conflicts: ['look'], error: /just edited/ },
    { elsewhere: { look: 'A red coat' }, conflicts: [], error: /Your text is still here/ },
    { elsewhere: { nameZh: 'Ana' }, conflicts: [], error: /Your text is still here/ },
  ])('after the change $elsewhere on another phone keeps the user’s text', async (row) => {
    write('A red coat')
    writeElsewhere(row.elsewhere)
    await desk.save()
    expect(desk.error.value).toMatch(row.error)
    expect(desk.conflicts.value).toEqual(row.conflicts)
    expect(desk.latestFields.value).toMatchObject(row.elsewhere)
    expect(desk.draft.value.look).toBe('A red coat')

    if (row.conflicts.length > 0) expect(await desk.save()).toBeUndefined() // needs `force`
    expect(await desk.save(row.conflicts.length > 0)).toBeTruthy()
    // After the refusal the desk expects revision 4, so the second save is accepted. It sends
    // `look` alone, which is why "Ana" survives in the last row.
    expect(sent.at(-1)).toMatchObject({ expected_revision: 4, changes: { look: 'A red coat' } })
    expect(texts.asset).toEqual({ nameZh: 'Mother', ...row.elsewhere, look: 'A red coat' })
  })
})

// A failed load leaves the four items in place. Its error is kept apart from the notices and
// cleared by the next successful load.
it('keeps the shown items if reloading fails, and shows an error until it succeeds', async () => {
  loads.mockRejectedValueOnce(new TypeError('offline'))
  await desk.load()
  expect([desk.items.value.length, desk.error.value]).toEqual([
    4,
    'Could not load the project. Refresh to try again.',
  ])
  await desk.load()
  expect(desk.error.value).toBe('')
})

it('drops the old film and ignores its pending responses when another film is opened', async () => {
  write('A red coat')
  // Neither call is awaited, so both are still pending when the project is replaced.
  const saved = desk.save()
  const loaded = desk.load()
  project.value = { ...projectNow(), project_id: 'q' }
  // Can be checked without a tick, because the watcher of the project id runs synchronously.
  expect([desk.visible.value, desk.dirty.value]).toEqual([false, false])
  expect([await saved, await loaded]).toEqual([undefined, false])
  expect([desk.items.value, project.value.project_id]).toEqual([[], 'q'])
})

// Data of the wrong shape has to become empty values instead of an exception: a text in place of
// pictures gives an empty list, and the number 1 as id gives the text "1".
it.each([
  ['nothing', null],
  ['a list', []],
  ['invalid items', { items: [null, [], 'x', { type: 'asset' }], previous_films: {} }],
  ['text instead of pictures', { items: [{ type: 'asset', id: 1, images: 'x', fields: [{}] }] }],
])('accepts %s from the server without failing', (_, data) => {
  const { items, previous_films } = readVideoWorkspace(data)
  expect(previous_films).toEqual([])
  for (const item of items)
    expect(item).toMatchObject({ id: '1', title: '', images: [], fields: [] })
})
