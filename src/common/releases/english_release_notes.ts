/** Release notes in English. Later releases are described in Chinese only. */
export const englishReleaseNotes = `
1.0.2 2023-2-1
+ Three new app icons: two with the comma, one for the Year of the Rabbit
! Fix some known bugs

1.0.0 2023-1-15
+ Custom theme
+ Share and import template
+ Change app launcher icon
~ Color picker
! Known bugs

0.5.1 2023-1-2
+ Choose which year the five-year diary begins with
+ A photo can be shared on its own
~ The calendar opens faster in years with many photos
! A comment written at midnight moved to the wrong day

0.5.0 2022-12-18
+ Templates for entries you write often
~ The list of entries scrolls more smoothly
! Some photos could not be deleted

0.2.1 2022-11-28
+ The home page counts the days on which you have written
~ Shared pictures are sharper
! Words ran over the edge of a shared picture

0.2.0 2022-11-15
+ Share an entry as a picture
! Entries were hidden when their tag was deleted

0.1.9 2022-10-19
+ More theme colors
~ Settings are easier to find
! Buttons were hard to see after a change of color

0.1.8 2022-10-08
+ See the entries of one tag on the home page
~ Choosing tags
! Long tag names were cut off

0.1.7 2022-09-24
+ Save photos to your album
~ Zooming into photos
! Nothing told you that a photo had been saved

0.1.6 2022-09-14
+ Write for a past day from the calendar
~ Choosing a date
! Entries for past days had the wrong time

0.1.5 2022-09-06
! The app lock could not be opened after an update

0.1.4 2022-09-03
+ Unlock with your fingerprint or face
~ The lock page
! The diary stayed open when you came back to it

0.1.3 2022-08-27
~ WebDAV says why it can't connect
! Some photos were missing in backups

0.1.2 2022-08-15
+ English
~ Counting words
! The keyboard covered the last line

0.1.1 2022-08-07
+ A calendar of moods on the home page
~ The side drawer
! Buttons moved when the font was larger

0.1.0 2022-07-29
+ 新增：首页下拉跳到上一次写的日记当天
+ 新增：侧边栏-回顾入口
+ 新增：字体调整
~ 优化：不自动保存草稿时候，可以侧滑返回
~ 优化：首页和编辑页的日期、时间选择和UI
! 修复：编辑页面时间显示没有统一使用12小时制
! WebDAV没有图片的备份恢复失败的问题
! 其他已知问题
`
