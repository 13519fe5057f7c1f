import '#/features/advocate/advocate-home/advocate-home-page';
