import type { TextTable } from '#common/texts/text_table.ts'

/**
 * Help texts and the privacy policy, which the app shows while `publisherDetails` has no web pages for them. A line that begins
 * with # is a heading.
 */
export const helpAndPrivacyTexts = {
  privacyPolicyDocument: {
    en: `# What the diary stores
Your entries, photos, videos and recordings are in one folder on this device. Passwords are stored separately, and only your own user account on this device can read them.
# What leaves this device
Only what you send: with a sync that you switch on, to a paired device nearby, or when you share, export or submit something. When you add a link card, the linked website can see that somebody visits it.
# What the developers learn
If the developers run servers, the diary asks them for new versions, and contacts them when you use your account or the markets. This never includes what you write.
# What begins when you agree
The diary reads the name and the system version of this device. The name becomes part of the file names of photos, recordings and backups. Errors and the pages that you open are recorded in a file on this device. Nobody gets this file unless you send it.`,
    zh: `# 日记保存什么
你的日记、图片、视频和录音都在本设备的一个目录里。密码等信息单独存放，只有你在本设备上的账户可以读取。
# 哪些内容会离开设备
只有你发出的内容：通过你开启的同步、传给已配对的附近设备，或由你分享、导出、投稿。添加链接卡片时，对应的网站会知道有人访问。
# 开发者会知道什么
如果开发者提供了服务器，日记会向它查询新版本；在你使用账号和市场时，也会与它通信。其中不包括你写的内容。
# 同意之后
日记会读取本设备的名称和系统版本，名称会用在图片、录音和备份的文件名里。错误和打开过的页面会记录在本地文件中，除非你主动发送，否则没有人会得到它。`,
  },
  introductionDocument: {
    en: `CalvorinDiary is a place for your days: text, photos, videos and recordings, together with your mood, the weather and the place.
# It is yours
Everything is in one folder on your device. Nothing leaves it unless you switch on a sync, share something, or use something that needs the internet, such as the picture of a link.
# It looks back with you
The calendar, That day and the five-year diary bring back what you wrote years ago. Write comments about what you think of it today, or bury a time capsule that opens on a day of your choice.
# It stays with you
You can sync it with other devices, keep a backup in a folder, export it as web pages or Markdown, and import what you have written elsewhere.`,
    zh: `Calvorin日记用来安放每一天：文字、图片、视频和录音，还有当时的心情、天气与位置。
# 它属于你
所有内容都在设备上的一个目录里。除非你开启同步、主动分享，或需要联网才有的内容（例如链接的封面），否则不会离开设备。
# 陪你回看
日历、那年今日和五年日记会带回多年前写下的内容。评论用来写下今天的想法，时间胶囊会等到你选定的那一天。
# 一直用下去
可以与其他设备同步，在文件夹里保留备份，导出为网页或Markdown，也可以导入在别处写的日记。`,
  },
  usageGuideDocument: {
    en: `# Write
Tap the plus and write. Everything is saved automatically. The buttons above the keyboard add photos, recordings, a mood, the weather, the place, tags and more. You can change their order under Settings - Appearance - Edit page.
# Find it again
Tap the date at the top to open the calendar. Pull the page down to see an earlier day. The search covers all texts, and you can combine it with tags, moods, places and times. Your tags are in the drawer on the right, everything else is in the one on the left.
# Do more with an entry
Long press a card to pin it, share it, comment on it, or select several entries. Deleted entries stay in the recycle bin until you delete them there.
# Make it your own
Under Settings - Appearance you can change the theme, the font, the style of the cards and the background of the home page.
# Keep it safe
Under Settings - Data management you can sync with other devices and keep a backup in a folder. Please look there before you change your phone.`,
    zh: `# 写日记
点击加号就能写，内容会自动保存。键盘上方的按钮可以添加图片、录音、心情、天气、位置、标签等，按钮的顺序在“设置-个性化-编辑页面”中调整。
# 找回日记
点击顶部的日期可以打开日历，下拉页面可以查看更早一天的日记。搜索会查找所有文字，也可以组合标签、心情、位置和时间。标签在右侧，其他入口在左侧边栏。
# 更多操作
长按日记卡片可以置顶、分享、评论或多选。删除的日记会先放进回收站。
# 换成喜欢的样子
主题、字体、卡片样式和首页背景都在“设置-个性化”中。
# 保护好日记
在“设置-数据管理”中可以与其他设备同步，或备份到文件夹。换手机前请先看看这里。`,
  },
  questionsDocument: {
    en: `# Where is my diary?
In one folder on this device. Cache Manage, among the tools under Settings - About, shows how much space it uses.
# How do I move it to a new phone?
Sync both phones with the same drive or server, or use Quick device switch while both are in the same network. You find both under Settings - Data management.
# I have deleted an entry by mistake.
It is in the recycle bin until you delete it there, too.
# My photos use too much space.
Switch on Compress images under Settings - Appearance - Images. It makes new photos smaller. Cache Manage clears caches and finds photos that no entry uses any more.
# The lists are slow.
Switch on Speed up image loading under Settings - Appearance - Images.
# Something is wrong.
Settings - About has debug logs and diagnostics. You can send both to somebody who helps you. They don’t contain what you have written.`,
    zh: `# 日记保存在哪里？
在本设备的一个目录里。在“设置-关于-版本工具”的缓存管理中可以看到占用的空间。
# 怎样换到新手机？
两台设备使用同一个网盘或服务器同步，或在同一网络下使用“快速换机”。两者都在“设置-数据管理”中。
# 误删了日记怎么办？
删除的日记会留在回收站，在那里再次删除后才会消失。
# 图片占用空间太多？
在“设置-个性化-图片”中开启压缩图片，之后添加的图片会更小。缓存管理可以清理缓存，也能找出没有日记使用的图片。
# 列表滑动不流畅？
在“设置-个性化-图片”中开启加速图片加载。
# 遇到异常怎么办？
“设置-关于”中有调试日志和诊断信息，可以发送给帮助你的人，其中不包含日记内容。`,
  },
  syncHelpDocument: {
    en: `# Which way should I choose?
WebDAV, Aliyun Drive and Baidu Netdisk keep several devices up to date. Use the same account on all of them.
Local Backup keeps a copy in a folder. If the folder is on another disk, the copy is still there when you lose this device.
Quick device switch copies everything from another device in the same network.
# How do I restore my diary, or move it to a new device?
Sync the old device first. On the new one, choose the same account or folder. Then tap Sync now, or Manual backup for a folder. The diary first copies all entries and photos from there, and then adds its own.
# What if I write on two devices?
Nothing is lost. If you change the same entry on both, the changes are merged. What you delete on one device is also deleted on the others.
# Who can read it there?
Anybody who can open that folder, server or drive. Choose one that only you use.
# What isn’t synced?
Each device has its own settings and its own app lock.`,
    zh: `# 该用哪种方式？
WebDAV、阿里云盘和百度网盘可以让多台设备保持一致，请在所有设备上使用同一个账号。
本地备份会在文件夹里保留一份。选择另一块磁盘上的文件夹，即使设备丢失，备份也还在。
快速换机会从同一网络下的另一台设备接收全部内容。
# 怎样找回日记，或换到新设备？
先在旧设备上同步。在新设备上选择同一个账号或文件夹，然后点击“立即同步”；如果是文件夹，点击“手动备份”。日记会先取回那里的全部日记和图片，再加入本设备的内容。
# 在两台设备上都写了怎么办？
内容都会保留。如果在两边修改了同一篇日记，修改会合并。在一台设备上删除的内容，其他设备上也会删除。
# 谁能看到那里的内容？
能打开那个文件夹、服务器或网盘的人都可以看到，请选择只有你自己使用的位置。
# 哪些内容不会同步？
设置和应用锁属于各台设备。`,
  },
  importHelpDocument: {
    en: `# What is imported?
Your texts with their dates and times, and the photos in the exported file. Tags, moods, weather and places are imported too if the file contains them.
# What happens to my diary?
Your entries don’t change. Imported entries appear on the days on which they were written. If you import something twice, it is still there only once.
# Markdown and text files
Each file becomes an entry. If its name is a date, such as 2024-05-01.md, the entry belongs to that day, otherwise to today.
# Something is missing
The log at the end of the page lists each entry or file that could not be imported, and the reason.`,
    zh: `# 会导入什么？
文字及其日期和时间，以及导出文件中的图片。如果原来的日记带有标签、心情、天气和位置，也会一并导入。
# 会影响现有的日记吗？
现有内容不会改变。导入的日记会出现在当时写下的日期，重复导入也只会保留一份。
# Markdown和文本文件
每个文件是一篇日记。如果文件名是日期，例如 2024-05-01.md，日记就属于那一天，否则属于今天。
# 有内容没有导入？
页面底部的日志会列出未能导入的日记或文件，并说明原因。`,
  },
} as const satisfies TextTable
