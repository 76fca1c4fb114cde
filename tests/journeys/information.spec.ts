import type { Page } from '@playwright/test'
import { expect, field, open, signIn, test, top } from '../fixtures'

const scrollArea = (page: Page) => top(page).locator('.uni-scroll-view').last()

test('shows the number of unread messages, loads them page by page, and updates the badge', async ({ signedIn: page, backend }) => {
  const ownMessages = backend.store.message.filter(({ user_id }) => user_id === 1)
  const [{ big_type }] = ownMessages
  // The first 20 messages are unread.
  ownMessages.forEach((message, index) => Object.assign(message, { big_type, has_read: index < 20 ? 2 : 1, miniapp_url: '' }))
  const newestFirst = ownMessages.toSorted((a, b) => b.created_at.localeCompare(a.created_at))
  newestFirst[0].miniapp_url = 'packageInformation/notice/List'

  await page.getByText('消息', { exact: true }).click()
  await expect(page.locator('.uni-tabbar__badge')).toHaveText('20')
  await top(page).locator('uni-scroll-view').getByText('20').click()

  await expect(top(page).getByText(/^20\d\d-\d\d-\d\d \d\d:\d\d$/)).toHaveCount(15)
  await scrollArea(page).evaluate(element => element.scrollTo(0, 1e6))
  await expect(top(page).getByText(/^20\d\d-\d\d-\d\d \d\d:\d\d$/)).toHaveCount(Math.min(newestFirst.length, 30))

  await top(page).getByText(newestFirst[0].title).first().click()
  await expect.poll(() => newestFirst[0].has_read).toBe(1)
  await expect(page).toHaveURL(/notice\/List/)
  await page.goBack()
  // The last image is the button that marks all messages of this category as read.
  await top(page).locator('uni-image').last().click()
  await expect(page.getByText('操作成功')).toBeVisible()
  await page.goBack()
  await expect(page.locator('.uni-tabbar__badge')).toHaveCount(0)
})

test('blocks the form while a notice is being saved, saves it only once, and updates the list', async ({ signedIn: page, backend }) => {
  const previousCount = backend.store.notice.length
  await open(page, '/packageInformation/notice/List')
  await expect(top(page).getByText(/^共/)).toBeVisible()
  await top(page).getByLabel('新增').click()
  await top(page).locator('input').first().fill('停电通知')
  await top(page).locator('textarea').first().fill('周六停电')
  await top(page).getByText('请选择').last().click()
  await top(page).getByText('徐建华').click()
  await top(page).getByText('确定').click()

  backend.hold('/notice/add', {}, 2)
  const { x, y, width, height } = (await top(page).getByText('保存').boundingBox())!
  const tap = () => page.mouse.click(x + width / 2, y + height / 2)
  await tap()
  await expect(page.getByText('提交中...')).toBeVisible()
  await page.waitForTimeout(1200)
  await tap()
  await page.goBack()
  await expect(top(page).locator('input').first()).toHaveValue('停电通知')

  backend.release()
  await expect(page).toHaveURL(/notice\/List/)
  await expect(top(page).getByText('停电通知')).toBeVisible()
  await page.waitForTimeout(1200)
  await expect(page).toHaveURL(/notice\/List/)
  expect(backend.store.notice).toHaveLength(previousCount + 1)

  await top(page).getByText('停电通知').click()
  await expect(top(page).getByText('未读(1)')).toBeVisible()
})

test('publishes a notice to selected users, and runs no script in its text', async ({ signedIn: page, backend }) => {
  await open(page, '/packageInformation/notice/List')
  await top(page).getByLabel('新增').click()
  await top(page).getByText('保存').click()
  await expect(page.getByText('标题不能为空')).toBeVisible()

  await top(page).locator('input').first().fill('停电通知')
  await top(page)
    .locator('textarea')
    .first()
    .fill('周六停电\n<img src=x onerror="window.hacked=1"><script>window.hacked=1</script>请提前关机')
  await top(page).getByText('保存').click()
  await expect(page.getByText('通知范围不能为空')).toBeVisible()
  await top(page).getByText('请选择').last().click()
  await top(page).getByText('徐建华').click()
  await top(page).getByText('何静').click()
  await top(page).getByText('确定').click()
  await expect(top(page).getByText('徐建华,何静')).toBeVisible()

  backend.next('/notice/add', { status: 500, body: '' })
  await top(page).getByText('保存').click()
  await expect(page.getByText('请求异常')).toBeVisible()
  await expect(top(page).locator('input').first()).toHaveValue('停电通知')
  await top(page).getByText('保存').click()
  await expect(page).toHaveURL(/notice\/List/)

  const notice = backend.store.notice.at(-1)!
  expect(notice.user_ids.map(id => backend.store.user.find(user => user.id === id)?.real_name)).toEqual(['徐建华', '何静'])
  // The notice has 250 readers, one of whom has left the enterprise. The page renders 100 at a time while the user
  // scrolls.
  notice.user_ids.push(0, ...Array.from({ length: 247 }, () => notice.user_ids[0]))
  await open(page, `/packageInformation/notice/Detail?id=${notice.id}`)
  await expect(top(page).getByText('请提前关机')).toBeVisible()
  await top(page).getByText('未读(250)').click()
  expect(await page.evaluate(() => 'hacked' in window)).toBe(false)
  const readerImages = top(page).locator('uni-image')
  await expect(readerImages).toHaveCount(100)
  for (const count of [200, 250]) {
    await readerImages.last().scrollIntoViewIfNeeded()
    await expect(readerImages).toHaveCount(count)
  }
})

test('keeps an unsaved notice if the user has to sign in again', async ({ signedIn: page, backend }) => {
  await open(page, '/packageInformation/notice/List')
  await top(page).getByLabel('新增').click()
  await top(page).locator('input').first().fill('停电通知')
  await top(page).locator('textarea').first().fill('周六停电')
  await top(page).getByText('请选择').last().click()
  await top(page).getByText('徐建华').click()
  await top(page).getByText('确定').click()

  backend.store.session = []
  await top(page).getByText('保存').click()
  await expect(page).toHaveURL(/pages\/Login/)
  await signIn(page, backend.account)
  await expect(page).toHaveURL(/notice\/Edit/)
  await expect(top(page).locator('input').first()).toHaveValue('停电通知')
  await expect(top(page).locator('textarea').first()).toHaveValue('周六停电')
  await expect(top(page).getByText('徐建华')).toBeVisible()

  await top(page).getByText('保存').click()
  await expect(page).toHaveURL(/notice\/List/)
  expect(backend.store.notice.filter(({ title }) => title === '停电通知')).toHaveLength(1)
})

test('offers a retry if an article fails to load, keeps the changes if saving fails, and deletes the article', async ({ signedIn: page, backend }) => {
  const article = backend.store.knowledge[0]
  const previousViewCount = article.view_count
  await open(page, '/packageInformation/knowledge/List')
  await expect(top(page).getByText(/^共/)).toBeVisible()
  backend.next('/knowledge/detail', { status: 500, body: '' })
  await open(page, `/packageInformation/knowledge/Detail?id=${article.id}`)
  await top(page).getByText('重试').click()
  await expect(top(page).getByText(`阅读:${previousViewCount + 1}`)).toBeVisible()

  await top(page).getByLabel('更多').click()
  await page.getByText('修改', { exact: true }).click()
  const title = top(page).locator('input').first()
  await expect(title).toHaveValue(article.title)
  await title.fill('新的标题')
  const { content } = article
  expect(content).toMatch(/<p>/)
  const plainText = content.replace(/<\/p>\s*<p>/g, '\n').replace(/<\/?p>/g, '')
  await expect(top(page).locator('textarea').first()).toHaveValue(plainText)
  backend.next('/knowledge/edit', { cut: true })
  await top(page).getByText('保存').click()
  await expect(page.getByText(/请求失败|断开了网络/)).toBeVisible()
  await expect(title).toHaveValue('新的标题')
  await top(page).getByText('保存').click()
  await expect(top(page).getByText('新的标题')).toBeVisible()
  expect(article).toMatchObject({ title: '新的标题', content, big_category_id: article.big_category_id })

  const openDeleteDialog = async () => {
    await top(page).getByLabel('更多').click()
    await page.getByText('删除', { exact: true }).click()
  }
  await openDeleteDialog()
  await page.goBack()
  await expect(page.getByText('确认要删除当前信息吗？')).toHaveCount(0)
  await expect(page).toHaveURL(/knowledge\/Detail/)
  await openDeleteDialog()
  await page.getByText('确认', { exact: true }).click()
  await expect(page).toHaveURL(/knowledge\/List/)
  await expect(top(page).getByText('新的标题')).toHaveCount(0)
})

test('shows "暂无数据" if there are no categories', async ({ signedIn: page, backend }) => {
  backend.store.knowledge_category = []
  await open(page, '/packageInformation/knowledge/List')
  await top(page).getByLabel('筛选').click()
  await expect(top(page).locator('.popup-content').getByText('暂无数据')).toBeVisible()
  await open(page, '/packageInformation/knowledge/Edit')
  await field(page, '分类').click()
  await expect(top(page).locator('.popup-content').getByText('暂无数据')).toBeVisible()
})
