import { useState } from 'react';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { slideFromBelow } from '../toolkit/navigator/transitions';
import { CenterTextEmptyPage } from '../ui/page_states/center_text_empty_page';
import { ColorLoader } from '../ui/page_states/color_loader';
import { ErrorTipWidget } from '../ui/page_states/error_tip_widget';
import { LoadingButton } from '../ui/page_states/loading_button';
import { LoadingContainer } from '../ui/page_states/loading_container';
import { LoadingController } from '../ui/page_states/loading_controller';
import { NetworkErrorPage } from '../ui/page_states/network_error_page';
import { NetworkErrorWidget } from '../ui/page_states/network_error_widget';
import { PageLoadingWidget } from '../ui/page_states/page_loading_widget';
import { VogLoadingButton, VogLoadingWidget } from '../ui/page_states/vog_loading';
import { Toast } from '../ui/toast/toast';
import { Actions, Sample, Samples } from './sample';
import styles from './state_samples.module.css';

const retry = () => Toast.show('重试');

export function StateSamples() {
  return (
    <Samples title="状态">
      <Sample name="LoadingContainer">
        <ContainerSample />
      </Sample>
      <Sample name="PageLoadingWidget" height={120}>
        <PageLoadingWidget />
      </Sample>
      <Sample name="VogLoadingWidget, VogLoadingButton, ColorLoader">
        <div className={styles.row}>
          <VogLoadingWidget size={24} strokeWidth={4} />
          <VogLoadingButton size={16} strokeWidth={4} />
          <ColorLoader
            size={24}
            strokeWidth={4}
            colors={['var(--red)', 'var(--green)', 'var(--blue)']}
            period={900}
          />
        </div>
      </Sample>
      <Sample name="LoadingButton">
        <div className={styles.buttons}>
          {[true, false].flatMap((enable) =>
            [false, true].map((loading) => (
              <LoadingButton
                key={`${enable} ${loading}`}
                btnWidth={130}
                btnHeight={48}
                btnRadius={24}
                btnText="下一步"
                btnFontSize={17}
                progressSize={18}
                enable={enable}
                loading={loading}
                onButtonClick={() => Toast.show('下一步')}
              />
            )),
          )}
        </div>
      </Sample>
      <Sample name="NetworkErrorWidget" height={240}>
        <NetworkErrorWidget text="网络出错，点击重新加载" onTap={retry} />
      </Sample>
      <Sample name="ErrorTipWidget" height={320}>
        <ErrorTipWidget showBtn onTap={retry} />
      </Sample>
      <Sample name="ErrorTipWidget: 已删除" height={280}>
        <ErrorTipWidget errorIcon="assets/images/item_delete.png" centerTips="这个记录已被删除" />
      </Sample>
      <Sample name="CenterTextEmptyPage" height={96}>
        <CenterTextEmptyPage text="数据都去哪儿了" onTap={retry} />
      </Sample>
      <Actions actions={{ 'NetworkErrorPage 整页': showErrorPage }} />
    </Samples>
  );
}

function ContainerSample() {
  const [controller] = useState(() => new LoadingController({ initLoading: true }));
  const { loading, success, empty, error } = controller;
  return (
    <>
      <div className={styles.container}>
        <LoadingContainer
          loadingController={controller}
          retryTap={loading}
          empty={<CenterTextEmptyPage text="这里还没有内容" />}
        >
          <p className={styles.content}>内容一直都在下面</p>
        </LoadingContainer>
      </div>
      <div className={styles.controls}>
        <Actions actions={{ 加载中: loading, 成功: success, 空: empty, 出错: error }} />
      </div>
    </>
  );
}

function showErrorPage() {
  const page = appNavigator.push({
    name: '/flarn/gallery/error',
    view: () => <NetworkErrorPage onTap={() => page.close()} />,
    transition: slideFromBelow,
  });
}
